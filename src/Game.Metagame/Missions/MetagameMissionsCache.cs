using Game.Account.Missions;
using Game.Platform.Reporting;
using Protos;

namespace Game.Metagame.Missions;

/// <summary>The player's missions, and how far he is with them.</summary>
public sealed partial class MetagameMissionsCache : MetagameCache<MetagameMissionsCache, DataMissions>
{
    private (MetagameMission Mission, int Delta)? _progress;

    public MetagameMissionsCache(MetagameCacheCollection caches) : base(caches) => Hear<MissionProgressed>(OnProgress);

    [Dependency] private static partial GameAnalytics Analytics { get; }

    /// <summary>Those of today and of yesterday.</summary>
    public IReadOnlyList<MetagameMission> DailyMissions => [.. MissionRules.GetAll(Account)];

    public bool IsFeatureEnabled => Data.Missions.Count > 0;

    /// <summary>Replacements of today.</summary>
    public int ReplacesCount => (int)Data.MissionReplacesCount;

    /// <summary>What another mission costs, in gems.</summary>
    public int GemsCostToReplace => MissionRules.GetPriceOfReplacement(Account);

    /// <summary>The player's missions of today as he sees them: those for subscribers first, then from easy to hard.</summary>
    public IReadOnlyList<MetagameMission> GetTodayMissions() => MissionRules.GetMissionsForDay(Account, MissionRules.GetToday(Account));

    /// <inheritdoc cref="GetTodayMissions"/>
    public IReadOnlyList<MetagameMission> GetYesterdayMissions() => MissionRules.GetMissionsForDay(Account, MissionRules.GetToday(Account) - 1);

    /// <summary>The missions that are done and not paid.</summary>
    public int CountUnclaimedMissions(bool includeSubscriberMissions) => DailyMissions.Count(mission => mission.Completed && (includeSubscriberMissions || !mission.IsSubscriberOnly));

    /// <summary>The missions whose reward is the player's to fetch.</summary>
    public int CountClaimable() => CountClaimable(DailyMissions);

    /// <inheritdoc cref="CountClaimable()"/>
    public int CountClaimable(IEnumerable<MetagameMission> missions) => missions.Count(mission => MissionRules.CanClaim(mission, Clock.Now()));

    public bool HasRewardsToCollect => CountClaimable() > 0;

    /// <summary>The seconds until there are new missions; endless without any.</summary>
    public long TimeToExpire() => Data.Missions.Count > 0 ? (long)Data.Missions[0].Expiration - Clock.Now() : long.MaxValue;

    /// <summary>Takes in how a match has ended, as the server does.</summary>
    public void UpdateGameplayMissions(PlayerExitArgs match) => MissionRules.FinishMatch(Account, match, Clock.Now());

    /// <summary>The first mission that has got on since somebody asked, and by how much.</summary>
    public (MetagameMission Mission, int Delta)? TakeProgress()
    {
        var progress = _progress;
        _progress = null;
        return progress;
    }

    private void OnProgress(MissionProgressed news)
    {
        var (mission, amount) = (news.Mission, news.Amount);
        if (news.Delta > 0)
            _progress ??= (mission, news.Delta);

        var score = MissionScoring.IsOfOneMatch(mission.Type) ? Math.Max(mission.Score, amount) : mission.Score + amount;
        Analytics.Send(new ProgressInMission(mission.Id, mission.Type, amount, score, mission.ScoreToComplete, mission.Difficulty, score >= mission.ScoreToComplete, mission.IsSubscriberOnly));
    }

    [AnalyticsEvent("ProgressInMission")]
    private sealed record ProgressInMission(string MissionId, string MissionType, int DeltaScore, int NewScore, int TargetScore, int Difficulty, bool Completed, bool IsSubscriptionOnly);
}
