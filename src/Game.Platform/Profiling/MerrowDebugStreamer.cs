using System.Globalization;
using Engine.Ui;

namespace Game.Platform.Profiling;

/// <summary>Shows the active markers and the latest values on top of everything else.</summary>
[Widget(IsWhole = true)]
public sealed partial class MerrowDebugStreamer : UiBehaviour, IMerrowStreamer
{
    [Dependency] private partial Merrow Merrow { get; }

    /// <summary>The interval of updates. Faster ones would not be readable.</summary>
    private const double SecondsBetweenLooks = 0.25;

    private readonly List<string> _markers = [];
    private readonly Dictionary<string, float> _latestReadings = [];
    private double _nextLook;

    [Bind] public partial bool IsShown { get; set; }

    /// <summary>Whether the values are being written to a file, which is shown as a line.</summary>
    [Bind] public partial bool IsRecording { get; set; }

    /// <summary>The names of the values, one on each line.</summary>
    [Bind] public partial string Names { get; set; } = "";

    [Bind] public partial string Values { get; set; } = "";

    void IMerrowStreamer.StartMarker(string marker) => _markers.Add(marker);

    void IMerrowStreamer.StopMarker(string marker) => _markers.Remove(marker);

    void IMerrowStreamer.AddFloat(IMerrowLogger logger, float value) => _latestReadings[logger.GetType().Name] = value;

    void IMerrowStreamer.PreMerrowTick()
    {
    }

    void IMerrowStreamer.PostMerrowTick()
    {
    }

    private static string Text(float value) => float.IsFinite(value) ? value.ToString("F3", CultureInfo.InvariantCulture) : "–";

    protected override void OnEnable() => Merrow.Add(this);

    protected override void OnDisable() => Merrow.Remove(this);

    protected override void Update()
    {
        if (Runtime.Current.Time.UnscaledNow < _nextLook)
            return;

        _nextLook = Runtime.Current.Time.UnscaledNow + SecondsBetweenLooks;
        Names = string.Join('\n', ["Markers", .. _markers, "Latest Readings", .. _latestReadings.Keys]);
        Values = string.Join('\n', [.. Enumerable.Repeat("", _markers.Count + 2), .. _latestReadings.Values.Select(Text)]);
    }
}
