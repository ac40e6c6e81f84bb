/*
 * Turns a base quality and a context into an engine level, then records the change and announces
 * it through OnApplyQuality. InitializeContextAndQuality has to run first, because SetQuality
 * takes its context from the last recorded change. Both lead to SetQualityAndContext, which may
 * replace the requested quality, sets the engine level and then decides whether there is anything
 * to announce. New remote settings apply nothing themselves: they only set a flag that the next
 * change consumes.
 */
using System.Globalization;
using Engine.Rendering;
using Game.Platform.RemoteSettings;

namespace Game.Platform.Preferences;

/// <summary>Selects the graphics quality, by the device or the player's choice, and by the present activity of the game.</summary>
/// <typeparam name="TRuntimeQuality">The levels of the engine.</typeparam>
/// <typeparam name="TRuntimeContext">The activities of the game.</typeparam>
/// <typeparam name="TBaseQuality">The levels that players can choose.</typeparam>
public abstract partial class QualitySettings<TRuntimeQuality, TRuntimeContext, TBaseQuality>
    where TRuntimeQuality : struct, Enum
    where TRuntimeContext : struct, Enum
    where TBaseQuality : struct, Enum
{
    [Dependency] private static partial RenderSystem Rendering { get; }

    private readonly IQualityPersistence<TBaseQuality> _persistence;
    private readonly IDeviceClassifier _deviceClassifier;

    protected QualitySettings(IQualityPersistence<TBaseQuality>? persistence = null, IDeviceClassifier? deviceClassifier = null)
    {
        _persistence = persistence ?? new PlayerPrefsPersistence<TBaseQuality>();
        _deviceClassifier = deviceClassifier ?? new DefaultDeviceClassifier();
        RemoteConfig.Changed += OnRemoteConfigChanged;
    }

    public event Action<QualityChange<TRuntimeQuality, TRuntimeContext, TBaseQuality>>? OnApplyQuality;

    /// <summary>The last change that was applied; none before the first.</summary>
    public QualityChange<TRuntimeQuality, TRuntimeContext, TBaseQuality>? LatestQualityChange { get; private set; }

    /// <summary>
    /// These three stay null until a change is recorded. The first change therefore differs from
    /// what came before, whatever its values are.
    /// </summary>
    public TRuntimeQuality? CurrentRuntimeQuality => LatestQualityChange?.NewRuntimeQuality;
    public TRuntimeContext? CurrentRuntimeContext => LatestQualityChange?.NewRuntimeContext;
    public TBaseQuality? CurrentBaseQuality => LatestQualityChange?.NewBaseQuality;
    public bool Initialized { get; private set; }

    /// <summary>Whether the next change classifies the device again.</summary>
    public bool ForceDeviceReclassification { get; set; }

    /// <summary>
    /// Evaluated on each access rather than stored, so that a classification uses the settings of
    /// that moment.
    /// </summary>
    protected virtual DeviceClassifierConfig DeviceClassifierConfig =>
        RemoteConfig.Get("VrelQualitySettings", QualitySettingsData.Data.DeviceClassifier);

    public void InitializeContextAndQuality(TRuntimeContext initialContext, TBaseQuality initialQuality, bool applyExpensiveChanges)
    {
        SetQualityAndContext(initialQuality, initialContext, applyExpensiveChanges);
        // Set only after the call, so that the first change has IsInitializing set and
        // ShouldApplyQualityChange lets it through.
        Initialized = true;
    }

    public void SetQuality(TBaseQuality newBaseQuality, bool applyExpensiveChanges)
    {
        // The flag alone is not enough: if the engine level was rejected during initialization, no
        // change was recorded and there is no context to reuse.
        if (Initialized && CurrentRuntimeContext is { } context)
            SetQualityAndContext(newBaseQuality, context, applyExpensiveChanges);
        else
            LogError("Trying to call SetQuality before calling InitializeContextAndQuality");
    }

    public void SetQualityAndContext(TBaseQuality newBaseQuality, TRuntimeContext newRuntimeContext, bool applyExpensiveChanges)
    {
        if (ForceDeviceReclassification)
        {
            // Cleared first, so that one request affects one change. The caller's quality remains
            // only if the device has no classification; the stored quality is not touched.
            ForceDeviceReclassification = false;
            newBaseQuality = GetDeviceQuality() ?? newBaseQuality;
        }

        // An override of ModifyQualityChange can replace any value, so the code below reads the
        // change and not the arguments.
        var change = ModifyQualityChange(new QualityChange<TRuntimeQuality, TRuntimeContext, TBaseQuality>
        {
            PreviousRuntimeQuality = CurrentRuntimeQuality,
            PreviousRuntimeContext = CurrentRuntimeContext,
            PreviousBaseQuality = CurrentBaseQuality,
            NewRuntimeQuality = SelectRuntimeQuality(newBaseQuality, newRuntimeContext),
            NewRuntimeContext = newRuntimeContext,
            NewBaseQuality = newBaseQuality,
            IsInitializing = !Initialized,
            ApplyExpensiveChanges = applyExpensiveChanges,
        });
        // The order matters: the engine level is set even if the change then turns out to alter
        // nothing. A level out of range ends here, with neither a record nor an event.
        if (!SetEngineLevel(change.NewRuntimeQuality) || !ShouldApplyQualityChange(change))
            return;

        // Recorded before the event, so that handlers already read the new values from the Current
        // properties.
        LatestQualityChange = change;
        ApplyQuality(change);
    }

    /// <summary>The stored quality; none if there is none yet.</summary>
    public TBaseQuality? GetPersistedQuality() => _persistence.GetPersistedQuality();

    /// <summary>Stores the player's choice, or deletes it.</summary>
    public void SetPersistedQuality(TBaseQuality? quality) => _persistence.SetPersistedQuality(quality);

    /// <summary>The quality for the device; none if the device is unknown.</summary>
    public TBaseQuality? GetDeviceQuality() =>
        _deviceClassifier.Classify(DeviceSpecs.GetCurrentDeviceSpecs(), DeviceClassifierConfig) is { } quality
            ? (TBaseQuality)Enum.ToObject(typeof(TBaseQuality), quality)
            : null;

    /// <summary>
    /// A stored quality wins, and the device is then not classified at all.
    /// </summary>
    public TBaseQuality? GetPersistedOrDeviceQuality() => GetPersistedQuality() ?? GetDeviceQuality();

    /// <summary>The engine's level for a quality and an activity of the game.</summary>
    protected abstract TRuntimeQuality SelectRuntimeQuality(TBaseQuality baseQuality, TRuntimeContext runtimeContext);

    protected virtual QualityChange<TRuntimeQuality, TRuntimeContext, TBaseQuality> ModifyQualityChange(
        QualityChange<TRuntimeQuality, TRuntimeContext, TBaseQuality> baseChange) => baseChange;

    /// <summary>
    /// ApplyExpensiveChanges does not count as a difference: repeating the same quality and context
    /// with another value for it raises no event.
    /// </summary>
    protected virtual bool ShouldApplyQualityChange(QualityChange<TRuntimeQuality, TRuntimeContext, TBaseQuality> change) =>
        change.IsInitializing || change.ChangesAnything;

    protected virtual void ApplyQuality(QualityChange<TRuntimeQuality, TRuntimeContext, TBaseQuality> change) => OnApplyQuality?.Invoke(change);

    /// <summary>
    /// Assigns the flag instead of only raising it, so later settings can withdraw a request that
    /// no change has consumed yet.
    /// </summary>
    protected virtual void OnRemoteConfigChanged() => ForceDeviceReclassification = DeviceClassifierConfig.IgnorePersistedQuality;

    private static bool SetEngineLevel(TRuntimeQuality quality)
    {
        var level = Convert.ToInt32(quality, CultureInfo.InvariantCulture);
        // The number of levels serves as the upper bound, which fits only values that run from 0
        // without gaps. With three levels, 0 to 2 pass and 3 is rejected.
        var levels = Enum.GetValues<GraphicsQuality>().Length;
        if (level < 0 || level >= levels)
        {
            LogError($"New runtime quality integer value ({quality} = {level}) is out of range [0; {levels})");
            return false;
        }

        Rendering.Settings.Quality = (GraphicsQuality)level;
        return true;
    }

    private static void LogError(string message) => Log.Error("<QualitySettings> " + message);
}
