using System.Globalization;
using Engine.Rendering;
using Game.Platform.Preferences;

namespace Game.Platform.Profiling;

/// <summary>Frame profiler: measures some values in each frame, and computes statistics for each marked period.</summary>
/// <remarks>To see how a single frame spends its time, use <see cref="Profiler"/>.</remarks>
public sealed partial class Merrow
{
    private const int HighestPrecision = 100;
    private const int LongestWarmUp = 100_000;

    /// <summary>The frame rate if neither the player nor the display sets another one.</summary>
    private const int UsualFramerate = 60;

    private readonly List<IMerrowLogger> _loggers = [];
    private readonly List<IMerrowStreamer> _streamers = [];
    private readonly List<Marker> _activeMarkers = [];
    private readonly OrderedDictionary<string, Marker> _markers = [];
    private int _warmUpFrames;
    private int _minimumSampleAmount;

    [Dependency] private partial Screen Screen { get; }
    [Dependency] private partial QualityManager Quality { get; }

    /// <summary>The desired frame rate.</summary>
    public float CachedTargetFramerate { get; private set; } = UsualFramerate;

    public bool IsConfigured { get; private set; }

    /// <summary>The loggers in the order in which they are read.</summary>
    public IReadOnlyList<IMerrowLogger> Loggers => _loggers;

    /// <summary>Starts to measure. Only the first call counts. Frames without an active marker cost next to nothing.</summary>
    /// <param name="loggers">The values to measure. Unknown ones are ignored.</param>
    /// <param name="warmUpFrames">The number of values to ignore when a marker starts, or the player returns to the window.</param>
    /// <param name="minimumSamples">The number of values that a report requires.</param>
    public void Configure(IEnumerable<LoggerData> loggers, int warmUpFrames, int minimumSamples)
    {
        if (IsConfigured)
            return;

        foreach (var data in loggers.OfType<LoggerData>().DistinctBy(static data => data.Logger))
        {
            if (Create(data) is { } logger)
                _loggers.Add(logger);
            else
                Log.Warning($"The profiler has no logger \"{data.Logger}\".");
        }

        _warmUpFrames = Math.Clamp(warmUpFrames, 0, LongestWarmUp);
        _minimumSampleAmount = minimumSamples;
        var runtime = Runtime.Current;
        runtime.Loop.On(FramePhase.Messages, Tick, order: int.MaxValue);
        runtime.FocusChanged += OnFocusChanged;
        IsConfigured = true;
    }

    /// <summary>Sends all further values and the active markers to a streamer.</summary>
    public void Add(IMerrowStreamer streamer)
    {
        _streamers.Add(streamer);
        foreach (var marker in _activeMarkers)
            streamer.StartMarker(marker.Name);
    }

    public void Remove(IMerrowStreamer streamer) => _streamers.Remove(streamer);

    /// <summary>Starts a marker. Further values are added to its earlier ones.</summary>
    public void StartMarker(string markerName)
    {
        if (markerName.Length == 0 || _activeMarkers.Exists(active => active.Name == markerName))
            return;

        if (!_markers.TryGetValue(markerName, out var marker))
            _markers.Add(markerName, marker = new Marker(markerName));

        _activeMarkers.Add(marker);
        marker.SetWarmUp(_warmUpFrames);
        _streamers.ForEach(streamer => streamer.StartMarker(markerName));
    }

    public void StopMarker(string markerName)
    {
        _activeMarkers.RemoveAll(active => active.Name == markerName);
        _streamers.ForEach(streamer => streamer.StopMarker(markerName));
    }

    /// <summary>Stops all markers, and deletes their values.</summary>
    public void ClearData()
    {
        while (_activeMarkers.Count > 0)
            StopMarker(_activeMarkers[0].Name);

        foreach (var marker in _markers.Values)
            marker.ClearData();
    }

    /// <summary>All valid results, such as MainMenuView_FrameTimeLogger_Max.</summary>
    public Dictionary<string, string> GetOstrelFormattedData()
    {
        var data = new Dictionary<string, string>();
        foreach (var marker in _markers.Values)
        {
            foreach (var (logger, stats) in marker.Metrics)
            {
                if (stats.GetSampleAmount() < _minimumSampleAmount)
                    continue;

                // Keys contain no spaces. If two markers differ only in spaces, the first one counts.
                foreach (var stat in stats.Where(static stat => float.IsFinite(stat.Value)))
                    data.TryAdd(CreateOstrelKey(marker.Name, logger.GetType().Name, stat.Name), stat.Value.ToString(CultureInfo.InvariantCulture));
            }
        }

        return data;
    }

    /// <summary>The properties of the device and the settings that influence the results.</summary>
    public Dictionary<string, string> GetOstrelFormattedMetadata(bool usingNonStandardQuality = false, string? overrideQuality = null, string? overrideTargetFramerate = null) => new()
    {
        ["TotalMemory"] = Text(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20),
        ["QualityLevel"] = string.IsNullOrEmpty(overrideQuality) ? Text(Quality.Level) : overrideQuality,
        ["ScreenWidth"] = Text(Screen.Width),
        ["ScreenHeight"] = Text(Screen.Height),
        ["DPI"] = Screen.Dpi.ToString("F2", CultureInfo.InvariantCulture),
        ["TargetFPS"] = string.IsNullOrEmpty(overrideTargetFramerate) ? Text(TargetFramerate) : overrideTargetFramerate,
        ["NonStandardSettings"] = usingNonStandardQuality.ToString(),
    };

    private float TargetFramerate => Runtime.Current.Time.FrameCap is > 0 and var cap ? cap : Screen.RefreshRate > 0 ? Screen.RefreshRate : UsualFramerate;

    private static IMerrowLogger? Create(LoggerData data)
    {
        var logger = Classes.With<MerrowLoggerAttribute>().Find(data.Logger)?.Create();
        if (logger is IConfiguredLogger configured)
        {
            configured.Data = new LoggerData
            {
                Logger = data.Logger,
                HistogramPrecision = Math.Clamp(data.HistogramPrecision, 1, HighestPrecision),
                FrameTimeTargetPercentage = Math.Max(data.FrameTimeTargetPercentage, 0),
            };
        }

        return logger;
    }

    private static string CreateOstrelKey(string marker, string metric, string stat) =>
        $"{marker.Replace(" ", "", StringComparison.Ordinal).Replace("_", "", StringComparison.Ordinal)}_{metric}_{stat}";

    private static string Text(IFormattable value) => value.ToString(null, CultureInfo.InvariantCulture);

    /// <summary>Ignores some frames after a change of the focus, because another window may have used the processor.</summary>
    private void OnFocusChanged()
    {
        foreach (var marker in _markers.Values)
            marker.SetWarmUp(_warmUpFrames);
    }

    private void Tick()
    {
        if (_loggers.Count == 0 || (_activeMarkers.Count == 0 && _streamers.Count == 0))
            return;

        CachedTargetFramerate = TargetFramerate;
        foreach (var streamer in _streamers)
            streamer.PreMerrowTick();

        foreach (var logger in _loggers)
        {
            var value = logger.LogFrame();
            foreach (var marker in _activeMarkers)
                marker.ProcessValue(logger, value);

            foreach (var streamer in _streamers)
                streamer.AddFloat(logger, value);
        }

        foreach (var streamer in _streamers)
            streamer.PostMerrowTick();
    }
}
