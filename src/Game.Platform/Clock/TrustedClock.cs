using System.Globalization;

namespace Game.Platform.Clock;

/// <summary>The device's time, corrected by a time server for as long as nobody moves the device's clock.</summary>
/// <remarks>While no correction can be trusted, the time stands still at the last moment that was certain.</remarks>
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

    /// <param name="sources">Whom to ask; when several have answered, the first counts.</param>
    public TrustedClock(string offsetKey, string lastValidKey, string bootKey, params ISafeDateTimeClock[] sources)
    {
        _sources = sources;
        _offsetKey = offsetKey;
        _lastValidKey = lastValidKey;
        _detector = new DateChangedDetector(bootKey);
        Restore();
    }

    /// <summary>Tells whether the time can be trusted, whenever that changes.</summary>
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
            // Whoever shows a time that stands still has to hear when it runs on.
            var device = DeviceNow;
            return Validated ? device + _offset : LastValidTime;
        }
    }

    /// <summary>The last moment that was certain; the device's own time if there never was one.</summary>
    public DateTime LastValidTime => _lastValid ??= StoredTime.Read(_lastValidKey) ?? DeviceNow;

    private static DateTime DeviceNow => Runtime.Current.Time.UtcNow;

    /// <summary>Checks the restored correction and asks for a new one.</summary>
    public void Start()
    {
        CheckTime();
        Synchronise();
    }

    /// <summary>Takes up answers and keeps an eye on the device's clock; to be called every frame.</summary>
    public void Update()
    {
        // Players of a computer can set its clock while the game runs on.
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
