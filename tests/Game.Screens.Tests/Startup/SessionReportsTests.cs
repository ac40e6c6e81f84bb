/*
 * Checks that SessionReports counts the time from entering the foreground to entering the
 * background, on a clock moved by hand.
 */
using Game.Platform.Reporting;
using Game.Screens.Startup;

namespace Game.Screens.Tests.Startup;

public sealed class SessionReportsTests : RuntimeTest
{
    private readonly ManualClock _clock;

    /// <summary>
    /// Goes through the private constructor so that the runtime and the field share one clock.
    /// </summary>
    public SessionReportsTests()
        : this(new ManualClock())
    {
    }

    private SessionReportsTests(ManualClock clock)
        : base(clock) => _clock = clock;

    [Fact]
    public void Time_counts_as_played_while_the_player_is_here_also_without_a_time_server()
    {
        var reports = Runtime.Get<SessionReports>();
        reports.EnterForeground();
        _clock.Advance(900);
        reports.EnterBackground();
        _clock.Advance(5000);

        // The program ends in the background, which reports it a second time.
        reports.EnterBackground();
        reports.EnterForeground();
        _clock.Advance(60);
        reports.EnterBackground();
        // 900 + 60 = 960: the 5000 seconds in the background and the repeated EnterBackground add
        // nothing.
        Assert.Equal(960, Runtime.Get<GameAnalytics>().Counters.GetInt("TotalTimePlayed", 0));
    }
}
