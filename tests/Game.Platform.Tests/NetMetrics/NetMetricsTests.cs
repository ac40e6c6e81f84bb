/*
 * Drives one room through two matches, a and b, and checks the reports its listener receives.
 * Begin starts or resumes a match, Sleep lets frames pass for measuring, and a new match id or
 * Stop ends the match.
 */
using Game.Platform.NetMetrics;
using Game.Testing;

namespace Game.Platform.Tests.NetMetrics;

public sealed partial class NetMetricsTests : RuntimeTest
{
    private const NetMetricsGameRoom Room = NetMetricsGameRoom.Gameplay;

    [Dependency] private static partial NetMetricsSW Metrics { get; }

    private readonly List<IReadOnlyDictionary<string, string>> _reports = [];
    /// <summary>
    /// The client reads this field at each measurement, so changing it changes the next ping.
    /// </summary>
    private int _ping = 100;

    [Fact]
    public void A_match_has_one_report_of_all_that_was_measured()
    {
        Begin("a");
        Sleep();
        _ping = 200;
        Metrics.ConnectionStateChanged(Room, isConnected: false);
        Metrics.ConnectionStateChanged(Room, isConnected: false);
        Begin("a");
        Sleep();
        _ping = 0;
        Sleep();

        Begin("b");
        Metrics.Stop(Room);
        Metrics.Stop(Room);

        Assert.Equal(2, _reports.Count);
        // The figures fit two values, 100 and 150 (the ping of 200 averaged with 100): mean 125,
        // jitter 50. The ping of 0 leaves no trace, and the repeated disconnection counts once.
        Assert.Equal(("125", "100", "150", "50", "1", "Gameplay"), (_reports[0]["ping_mean"], _reports[0]["ping_min"], _reports[0]["ping_max"], _reports[0]["jitter_mean"], _reports[0]["disconnection_rate"], _reports[0]["room"]));
        Assert.Equal(("-1", "-1", "0"), (_reports[1]["ping_median"], _reports[1]["packet_loss_max"], _reports[1]["disconnection_rate"]));
    }

    private void Begin(string matchId)
    {
        Metrics.Initialize(new NetMetricsClient(() => _ping), Room, matchId: matchId);
        Metrics.AddListener(Room, (_, facts, _) => _reports.Add(facts));
    }

    private void Sleep() => Frames(31, seconds: 1);
}
