using System.Globalization;

namespace Game.Platform.Clock;

/// <summary>The device's time, corrected by a time server. The correction is valid until the device's clock is changed.</summary>
/// <remarks>Without a valid correction, the time stands still at the last valid moment.</remarks>
public sealed partial class TrustedClock
{
    [Dependency] private partial PreferenceStore Preferences { get; }

    private static readonly TimeSpan LongestUnsaved = TimeSpan.FromMinutes(10);
    private static readonly TimeSpan RetryPause = TimeSpan.FromMinutes(1);

    private readonly ISafeDateTimeClock[] _sources;
    private readonly string _offsetKey;
    private readonly string _lastValidKey;
    private readonly DateChangedDetector _detector;
    private readonly IRealClock _device = Runtime.Current.Options.RealClock;
    private TimeSpan _offset;
    private DateTime? _lastValid;
    private DateTime _lastSaved;
    private bool _isWaiting;
    private double _lastSync;

    /// <param name="sources">The sources of the time. If several have answered, the first one counts.</param>
    public TrustedClock(string offsetKey, string lastValidKey, string bootKey, params ISafeDateTimeClock[] sources)
    {
        _sources = sources;
        _offsetKey = offsetKey;
        _lastValidKey = lastValidKey;
        _detector = new DateChangedDetector(bootKey);
        Restore();
    }

    /// <summary>Raised with the new value when the time becomes valid or invalid.</summary>
    public event Action<bool>? ValidationChanged;

    public bool Validated
    {
        get;
        private set
        {
            if (field == value)
                return;

            field = value;
            ValidationChanged?.Invoke(value);
        }
    }

    public DateTime UtcNow
    {
        get
        {
            // Always reads the device's time, so that bindings keep following it and notice when the time runs again.
            var device = DeviceNow;
            return Validated ? device + _offset : LastValidTime;
        }
    }

    /// <summary>The last valid moment; the device's own time if there never was one.</summary>
    public DateTime LastValidTime => _lastValid ??= StoredTime.Read(_lastValidKey) ?? DeviceNow;

    private static DateTime DeviceNow => Runtime.Current.Time.UtcNow;

    /// <summary>Checks the stored correction, and requests a new one.</summary>
    public void Start()
    {
        CheckTime();
        Synchronise();
    }

    /// <summary>Processes answers, and checks the device's clock. Call it in every frame.</summary>
    public void Update()
    {
        // On a computer, the player can change the clock while the game is running.
        var wasValidated = Validated;
        CheckTime();
        if (_isWaiting && Array.Find(_sources, static source => source.IsReady()) is { } answered)
            TakeOver(answered.GetServerTime());
        else if (!Validated && (wasValidated || _device.Seconds - _lastSync > RetryPause.TotalSeconds))
            Synchronise();

        if (!Validated)
            return;

        _lastValid = UtcNow;
        if (_lastValid - _lastSaved > LongestUnsaved)
            SaveLastValidTime();
    }

    public void SetPaused(bool paused)
    {
        if (!paused)
        {
            CheckTime();
            if (!Validated)
                Synchronise();
        }

        SaveLastValidTime();
    }

    private void Restore()
    {
        var stored = Preferences.GetString(_offsetKey);
        if (!_detector.IsDateSameSinceLastValidation() || !TimeSpan.TryParse(stored, CultureInfo.InvariantCulture, out _offset))
            return;

        Validated = true;
        SaveLastValidTime();
    }

    private void CheckTime() => Validated &= _detector.IsDateSameSinceLastValidation();

    private void Synchronise()
    {
        _isWaiting = true;
        _lastSync = _device.Seconds;
        foreach (var source in _sources)
            source.Sync();
    }

    private void TakeOver(DateTime serverTime)
    {
        _offset = serverTime - DeviceNow;
        _isWaiting = false;
        Validated = true;
        _detector.ValidateDate();
        Preferences.SetString(_offsetKey, _offset.ToString("c", CultureInfo.InvariantCulture));
        Preferences.Save();
        SaveLastValidTime();
    }

    private void SaveLastValidTime()
    {
        if (!Validated)
            return;

        _lastValid = _lastSaved = UtcNow;
        StoredTime.Write(_lastValidKey, _lastSaved);
    }
}
