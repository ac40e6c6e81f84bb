using Game.Match.Analytics;
using Game.Testing;

namespace Game.Match.Tests.Analytics;

public sealed class LoadSceneReporterTests : RuntimeTest
{
    private readonly ManualClock _clock;

    public LoadSceneReporterTests() : this(new ManualClock())
    {
    }

    private LoadSceneReporterTests(ManualClock clock) : base(clock) => _clock = clock;

    [Fact]
    public void An_arena_counts_as_loaded_with_its_second_frame()
    {
        var analytics = new Recorder();
        var host = new SceneObject("Reporter");
        host.AddComponent<LoadSceneReporterBehaviour>().Setup(analytics, _clock.Seconds, "Arena");
        _clock.Advance(1.5);
        Frames(1);
        Assert.Empty(analytics.Loads);

        _clock.Advance(0.25);
        Frames(3);
        Assert.Equal([("Arena", 1750, true)], analytics.Loads);
        Assert.False(host.Exists());
    }

    private sealed class Recorder : SilentAnalytics
    {
        public List<(string Scene, long Milliseconds, bool IsAsync)> Loads { get; } = [];

        public override void OnLoadGameplayScene(string sceneName, long loadTime, bool useAsyncLoad) => Loads.Add((sceneName, loadTime, useAsyncLoad));
    }
}
