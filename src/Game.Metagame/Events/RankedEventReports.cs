using Game.Account.Events;
using Game.Metagame.Players;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Events;

/// <summary>Tells analytics how players get on in live events that have milestones.</summary>
public sealed partial class RankedEventReports
{
    private const int Hour = 60 * 60;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <param name="evt">With the points.</param>
    public void GainPoints(Event evt, int points)
    {
        if (evt.IsSpecial || points < 1 || evt.MilestonesRewards.Count == 0)
            return;

        long[] thresholds = [.. evt.Milestones.Select(static milestone => milestone.Points)];
        var (last, before) = (thresholds.Length - 1, evt.Score - points);
        var reachedBefore = Math.Min(thresholds.Count(threshold => threshold <= before), last);
        var next = Math.Min(thresholds.Count(threshold => threshold < evt.Score), last);
        Analytics.Send(new PointsGained(
            evt.Id, Caches.LiveOpsEventsCache.GetEventRemainingTimeInSeconds(evt), (int)(evt.Duration / Hour), evt.Score, points, thresholds[last],
            Math.Max(0, thresholds[next] - evt.Score), next + 1, reachedBefore < next, new WalletParameters(Caches), new StatusParameters(Caches)));
    }

    /// <remarks>Nobody knows the player's rank before the event is over, and each counts as having four milestones.</remarks>
    [AnalyticsEvent("RankedEventsPointsGained")]
    private sealed record PointsGained(
        string EventId, int EventPercentileRank, int EventAbsoluteRank, long EventRemainingTime, int EventLength, int EventPoints, int EventPointsGained, int TotalEventMilestones,
        long TotalEventPoints, long EventPointsToNextMilestone, int EventMilestone, bool MilestoneReached, WalletParameters Wallet, StatusParameters Status)
    {
        public PointsGained(string id, long left, int length, int score, int gained, long total, long missing, int milestone, bool isReached, WalletParameters wallet, StatusParameters status)
            : this(id, 0, 0, left, length, score, gained, 4, total, missing, milestone, isReached, wallet, status)
        {
        }
    }
}
