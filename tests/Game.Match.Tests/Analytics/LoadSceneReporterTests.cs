/*
 * Drives the reporter of scene loading with a hand-moved clock and single frames, and reads its
 * event through Heard.
 */
using Game.Match.Analytics;
using Game.Testing;

namespace Game.Match.Tests.Analytics;

public sealed class LoadSceneReporterTests : RuntimeTest
{
    private readonly ManualClock _clock;

    public LoadSceneReporterTests() : this(new ManualClock())
    {
    }

    /// <summary>
    /// The clock passes through this constructor so that the runtime and the test hold the same
    /// one.
    /// </summary>
    private LoadSceneReporterTests(ManualClock clock) : base(clock) => _clock = clock;

    [Fact]
    public void An_arena_counts_as_loaded_with_its_second_frame()
    {
        var heard = new Heard("OnLoadGameplayScene", "SceneName", "LoadTime", "asyncLoad");
        var host = new SceneObject("Reporter");
        host.AddComponent<LoadSceneReporterBehaviour>().Setup(_clock.Seconds, "Arena");
        _clock.Advance(1.5);
        Frames(1);
        Assert.Empty(heard.Events);

        _clock.Advance(0.25);
        Frames(3);
        // The time runs from Setup to the second frame: 1.5 + 0.25 seconds are 1750 milliseconds.
        // Further frames add no event, and the object is gone by then.
        Assert.Equal(["Arena 1750 True"], heard.Events);
        Assert.False(host.Exists());
    }
}
