using Game.Account.Missions;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Missions;

/// <summary>The player's daily missions and their progress.</summary>
public sealed partial class MetagameMissionsCache : MetagameCache<MetagameMissionsCache, DataMissions>
{
    private (MetagameMission Mission, int Delta)? _progress;

    public MetagameMissionsCache(MetagameCacheCollection caches) : base(caches) => Hear<MissionProgressed>(OnProgress);

    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>The missions of today and yesterday.</summary>
    public IReadOnlyList<MetagameMission> DailyMissions => [.. MissionRules.GetAll(Account)];

    public bool IsFeatureEnabled => Data.Missions.Count > 0;

    /// <summary>The number of missions that the player has replaced today.</summary>
    public int ReplacesCount => (int)Data.MissionReplacesCount;

    /// <summary>The price of the next replacement in gems.</summary>
    public int GemsCostToReplace => MissionRules.GetPriceOfReplacement(Account);

    /// <summary>The player's missions of that day in display order: those for subscribers first, then from easy to hard.</summary>
    public IReadOnlyList<MetagameMission> GetTodayMissions() => MissionRules.GetMissionsForDay(Account, MissionRules.GetToday(Account));

    /// <inheritdoc cref="GetTodayMissions"/>
    public IReadOnlyList<MetagameMission> GetYesterdayMissions() => MissionRules.GetMissionsForDay(Account, MissionRules.GetToday(Account) - 1);

    /// <summary>The number of completed missions with an unclaimed reward.</summary>
    public int CountUnclaimedMissions(bool includeSubscriberMissions) => DailyMissions.Count(mission => mission.Completed && (includeSubscriberMissions || !mission.IsSubscriberOnly));

    /// <summary>The number of missions whose reward the player can claim now.</summary>
    public int CountClaimable() => CountClaimable(DailyMissions);

    /// <inheritdoc cref="CountClaimable()"/>
    public int CountClaimable(IEnumerable<MetagameMission> missions) => missions.Count(mission => MissionRules.CanClaim(mission, Clock.Now()));

    public bool HasRewardsToCollect => CountClaimable() > 0;

    /// <summary>The seconds until there are new missions; <see cref="long.MaxValue"/> if the player has no missions.</summary>
    public long TimeToExpire() => Data.Missions.Count > 0 ? (long)Data.Missions[0].Expiration - Clock.Now() : long.MaxValue;

    /// <summary>Applies the result of a match to the missions, in the same way as the server.</summary>
    public void UpdateGameplayMissions(PlayerExitArgs match) => MissionRules.FinishMatch(Account, match, Clock.Now());

    /// <summary>Returns the first mission that has progressed since the last call, and by how much; null if none has.</summary>
    /// <remarks>Players who are not subscribers hear nothing of the missions for subscribers, and of yesterday's only if none of today has progressed.</remarks>
    public (MetagameMission Mission, int Delta)? TakeProgress()
    {
        var progress = _progress;
        _progress = null;
        return progress;
    }

    private bool IsSubscriber => Caches.SubscriptionCache.IsSubscriber;

    private void OnProgress(MissionProgressed news)
    {
        var (mission, amount) = (news.Mission, news.Amount);
        var canCollect = !mission.IsSubscriberOnly || IsSubscriber;
        if (news.Delta > 0 && canCollect && (_progress is not var (known, _) || (known.IsOlderMission && !mission.IsOlderMission && !IsSubscriber)))
            _progress = (mission, news.Delta);

        var score = MissionScoring.IsOfOneMatch(mission.Type) ? Math.Max(mission.Score, amount) : mission.Score + amount;
        Analytics.Send(new ProgressInMission(mission.Id, mission.Type, amount, score, mission.ScoreToComplete, mission.Difficulty, score >= mission.ScoreToComplete, mission.IsSubscriberOnly));
    }

    [AnalyticsEvent("ProgressInMission")]
    private sealed record ProgressInMission(string MissionId, string MissionType, int DeltaScore, int NewScore, int TargetScore, int Difficulty, bool Completed, bool IsSubscriptionOnly);
}
