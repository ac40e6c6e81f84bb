using Game.Platform.Modules;

namespace Game.Platform.Clock;

/// <summary>
/// Trusted world time, which players cannot change. It works without the account server. Sales of crates and the counters of some screens use it.
/// </summary>
public sealed partial class AppDateTime : AutoCreateManager<AppDateTime>
{
    [Dependency] private static partial PreferenceStore Preferences { get; }
    [Dependency] private static partial Listeners Shared { get; }

    private const string IsEnabledKey = "AppDateTime_IsEnabled";

    private TrustedClock _clock = null!;

    public static event Action<bool> OnValidationChanged
    {
        add => Shared.ValidationChanged += value;
        remove => Shared.ValidationChanged -= value;
    }

    public static DateTime UtcNow => Find()?.UtcNow ?? Runtime.Current.Time.UtcNow;

    /// <summary>Whether the time is known. Otherwise it stands still until a time server answers.</summary>
    public static bool Validated => Find() is { Validated: true };

    public static bool Invalid => !Validated;

    /// <summary>Always true. Setting it only stores the value.</summary>
    public static bool IsEnabled
    {
        get => true;
        set
        {
            Initialize();
            Preferences.SetInt(IsEnabledKey, value ? 1 : 0);
        }
    }

    public static void Initialize() => Create();

    public DateTime LastValidTime => _clock.LastValidTime;

    public DateTime GetUtcNow() => _clock.UtcNow;

    /// <summary>The clock; none while the program ends.</summary>
    private static TrustedClock? Find()
    {
        var instance = Instance;
        return instance.Exists() ? instance._clock : null;
    }

    protected override void Awake()
    {
        base.Awake();
        _clock = new TrustedClock("AppDateTimeServerOffset", "AppDateTime_LatestValidTime", "AppDateTimeBoot", TimeSourcesData.Current.CreateClocks());
        _clock.ValidationChanged += Shared.Raise;
    }

    protected override void Start() => _clock.Start();
    protected override void Update() => _clock.Update();
    protected override void OnApplicationPause(bool paused) => _clock.SetPaused(paused);

    private sealed class Listeners
    {
        public event Action<bool>? ValidationChanged;

        public void Raise(bool isValid) => ValidationChanged?.Invoke(isValid);
    }
}
