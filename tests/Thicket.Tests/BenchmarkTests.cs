/*
 * Checks which performance markers run at home, during a match and after it. The test class is
 * itself the streamer that receives the markers: it is added to Merrow, keeps the running ones in
 * a list, and the test compares this list after each change of screen.
 */
using Game.Match.Flow;
using Game.Match.Simulation;
using Game.Platform.Profiling;

namespace Thicket.Tests;

/// <summary>Tests the reports about the game's performance that developers receive.</summary>
public sealed class BenchmarkTests : AccountsTest, IMerrowStreamer
{
    /// <summary>
    /// Starting adds a marker and stopping removes it, so the list holds those that run now, in the
    /// order of their start.
    /// </summary>
    private readonly List<string> _markers = [];

    [Fact]
    public void Screens_are_measured_before_and_after_a_match()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        using (ann.Runtime.Enter())
        {
            ann.Runtime.Get<PreferenceStore>().SetString("RemoteConfig.CacheData", """{"MerrowRemoteConfiguration": {"Enabled": true, "Loggers": [{"Logger": "FrameTimeLogger"}]}}""");
            ann.Runtime.Get<BenchmarkController>().StartMerrow();
            ann.Runtime.Get<Merrow>().Add(this);
        }

        ann.Restart();
        Assert.Equal(["Metagame", "MainMenuView"], _markers);
        ann.Play();
        var arena = "";
        // The arena's name is taken within the condition, once the match runs. While it is empty,
        // the wait goes on.
        ann.Until(() => GameCore.Enabled && GameCore.MatchReferee is { State: MatchState.Running } && (arena = GameCore.Instance!.CurrentRuleset.ArenaSceneName).Length > 0);
        ann.Wait(0.1);
        Assert.Equal([$"{arena}-Solo-MultiplayerSolo", $"Match-{arena}-Solo-MultiplayerSolo"], _markers);
        ann.LeaveMatch();
        ann.Until(static () => !GameCore.Enabled);
        // The exact list also shows that both markers of the match were stopped.
        Assert.Equal(["Metagame", "SummaryScreenView"], _markers);
    }

    void IMerrowStreamer.AddFloat(IMerrowLogger logger, float value)
    {
    }

    void IMerrowStreamer.StartMarker(string marker) => _markers.Add(marker);

    void IMerrowStreamer.StopMarker(string marker) => _markers.Remove(marker);

    void IMerrowStreamer.PreMerrowTick()
    {
    }

    void IMerrowStreamer.PostMerrowTick()
    {
    }
}
