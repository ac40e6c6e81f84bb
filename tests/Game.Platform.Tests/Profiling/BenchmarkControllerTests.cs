using System.Text.Json;
using Game.Platform.Profiling;
using Game.Platform.RemoteSettings;
using Game.Platform.Reporting;
using Game.Testing;

namespace Game.Platform.Tests.Profiling;

public sealed class BenchmarkControllerTests : RuntimeTest, IAnalyticsLogger, IAnalyticsPlayer
{
    private readonly List<IReadOnlyDictionary<string, string>> _reports = [];
    private string _document = "{}";

    public BenchmarkControllerTests()
    {
        Runtime.Set<IAnalyticsPlayer>(this);
        Runtime.Get<GameAnalytics>().AddLogger(this);
        RemoteConfig.Initialize((_, _, _, _, callback, _) => callback(true, _document));
    }

    private BenchmarkController Benchmark => Runtime.Get<BenchmarkController>();

    string IAnalyticsPlayer.PublicId => "ann";

    bool IAnalyticsPlayer.IsAnalyticsEventBlacklisted(string eventName) => false;

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId == "catalog.technicalperformance.TrackingSummary")
            _reports.Add(parameters);
    }

    [Fact]
    public void The_makers_switch_reports_on_and_off()
    {
        Benchmark.StartMerrow();
        Play();
        Assert.Empty(_reports);

        Switch("""{"MerrowRemoteConfiguration": {"Enabled": true, "Loggers": [{"Logger": "FrameTimeLogger"}], "MinimumSamples": 5}}""");
        Play();
        Assert.Equal(["Arena", "MainMenuView", "Match-Arena", "Menus"], Markers());
        Assert.Contains("TargetFPS", _reports[0]["metadata"]);

        // Reported measurements are forgotten. A benchmark that still runs when reports are switched off is in the last report.
        Benchmark.Begin("Menus");
        Frames(5);
        Switch("{}");
        Assert.Equal(["Menus"], Markers());
        Play();
        Switch("""{"MerrowRemoteConfiguration": {"Enabled": true, "Loggers": [{"Logger": "FrameTimeLogger"}]}}""");
        Play();
        Assert.Equal(2, _reports.Count);
    }

    private void Play()
    {
        Benchmark.Begin("Menus");
        Benchmark.BeginSegment("MainMenuView", includeMainMarker: false);
        Frames(5);
        Benchmark.EndSegment("MainMenuView", includeMainMarker: false);
        Benchmark.Begin("Arena");
        Benchmark.BeginSegment("Minigame", includeMainMarker: true);
        Frames(2);
        Benchmark.EndSegment("Minigame", includeMainMarker: true);
        Benchmark.BeginSegment("Match", includeMainMarker: true);
        Frames(5);
        Benchmark.End();
        Benchmark.SendTechnicalPerformanceTrackingData();
    }

    private void Switch(string document)
    {
        _document = document;
        RemoteConfig.ForceUpdate();
    }

    private string[] Markers()
    {
        using var markers = JsonDocument.Parse(_reports[^1]["markers"]);
        return [.. markers.RootElement.EnumerateObject().Select(static pair => pair.Name.Split('_')[0]).Distinct().Order(StringComparer.Ordinal)];
    }
}
