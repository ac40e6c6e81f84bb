using Game.Account.Events;
using Game.Metagame.Players;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Events;

/// <summary>Sends analytics events about live events with milestones.</summary>
public sealed partial class RankedEventReports
{
    private const int Hour = 60 * 60;

    /// <summary>The number of milestones reported for every event.</summary>
    private const int TotalMilestones = 4;

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <param name="evt">The event, whose score already includes the points.</param>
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

    /// <summary>Reports a reward for the player's score or rank.</summary>
    public void Claim(Event evt, Reward reward)
    {
        if (evt.IsSpecial)
            return;

        long[] thresholds = [.. evt.Milestones.Select(static milestone => milestone.Points)];
        var total = thresholds.LastOrDefault();
        var next = Math.Min(thresholds.Count(threshold => threshold < evt.Score), Math.Max(0, thresholds.Length - 1));
        Analytics.Send(new RewardClaimed(
            evt.Id, evt.Rank, evt.RankPosition, Caches.LiveOpsEventsCache.GetEventRemainingTimeInSeconds(evt), (int)(evt.Duration / Hour), evt.Score, TotalMilestones, total,
            thresholds.Length == 0 ? 0 : Math.Max(0, thresholds[next] - evt.Score), next + 1, total > 0 && evt.Score >= total, reward.Category.ToString().ToLowerInvariant(), Describe(reward),
            new WalletParameters(Caches), new StatusParameters(Caches)));
    }

    private static Dictionary<string, object> Describe(Reward reward) => reward.Category switch
    {
        RewardCategory.Currency => new() { [$"{reward.Type}Reward"] = reward.Amount },
        RewardCategory.Seasonal => new() { ["eventTokensReward"] = reward.Amount },
        var category => new()
        {
            [category switch
            {
                RewardCategory.Chest => "chests",
                RewardCategory.Item => "items",
                _ => category.ToString().ToLowerInvariant(),
            }] = $"[{reward.Type}:{reward.Amount}]",
        },
    };

    /// <remarks>The ranks are always 0, since they are known only after the end of the event.</remarks>
    [AnalyticsEvent("RankedEventsPointsGained")]
    private sealed record PointsGained(
        string EventId, int EventPercentileRank, int EventAbsoluteRank, long EventRemainingTime, int EventLength, int EventPoints, int EventPointsGained, int TotalEventMilestones,
        long TotalEventPoints, long EventPointsToNextMilestone, int EventMilestone, bool MilestoneReached, WalletParameters Wallet, StatusParameters Status)
    {
        public PointsGained(string id, long left, int length, int score, int gained, long total, long missing, int milestone, bool isReached, WalletParameters wallet, StatusParameters status)
            : this(id, 0, 0, left, length, score, gained, TotalMilestones, total, missing, milestone, isReached, wallet, status)
        {
        }
    }

    [AnalyticsEvent("RankedEventsClaimedReward")]
    private sealed record RewardClaimed(
        string EventId, int EventPercentileRank, int EventAbsoluteRank, long EventRemainingTime, int EventLength, int EventPoints, int TotalEventMilestones, long TotalEventPoints,
        long EventPointsToNextMilestone, int EventMilestone, bool MilestonesCompletion, string RewardType, [property: AnalyticsKey("")] Dictionary<string, object> Reward, WalletParameters Wallet,
        StatusParameters Status);
}
