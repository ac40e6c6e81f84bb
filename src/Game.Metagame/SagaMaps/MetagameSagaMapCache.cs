using Game.Account.SagaMaps;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>How far the player is on the saga map.</summary>
public sealed partial class MetagameSagaMapCache(MetagameCacheCollection caches) : MetagameCache<MetagameSagaMapCache, SagaMap>(caches)
{
    private const int SecondsOfNews = 3;

    private readonly Queue<PendingFeedback> _feedbacks = [];
    private (IReadOnlyList<int> Levels, long Until) _unlocked = ([], 0);

    [Dependency] private static partial SagaMapReports Reports { get; }

    /// <summary>None until the server has told one.</summary>
    public SagaMap? Map => SagaMapRules.Find(Account);

    public bool HasData => Map != null;
    public bool IsExpired => SagaMapRules.IsExpired(Account, Clock.Now());

    /// <summary>The rules of this map have been shown on this device, or the player has already fetched something there, after reading them elsewhere.</summary>
    public bool WasCurrentRulesPopupShown => PlayerPreferences.LastSagaMapRulesPopupShown == Map?.Expiration.Seconds || Map?.Levels.Any(static level => level.Claimed) == true;

    /// <summary>The levels that the last claim has unlocked, as long as that is news.</summary>
    public IReadOnlyList<int> LastLevelsUnlocked
    {
        get
        {
            Changes.Read();
            return Clock.Now() < _unlocked.Until ? _unlocked.Levels : [];
        }
        internal set
        {
            _unlocked = (value, Clock.Now() + SecondsOfNews);
            Changes.Raise();
        }
    }

    public void SetCurrentRulesPopupShown() => PlayerPreferences.LastSagaMapRulesPopupShown = Map?.Expiration.Seconds ?? 0;

    /// <summary>The mission that has got on first of those that nobody has shown yet; none when all are shown.</summary>
    public PendingFeedback? GetPendingFeedback() => _feedbacks.TryDequeue(out var feedback) ? feedback : null;

    /// <summary>Takes over what a match has brought.</summary>
    internal void OnMissionIncreases(SagaMapChange change)
    {
        if (Map is not { } map || map.Id != change.Id)
            return;

        foreach (var news in change.Changes)
        {
            if (map.Missions.FirstOrDefault(mission => mission.Level == change.Level && mission.MissionId == news.MissionId) is not { } mission)
                continue;

            if (news.Score > mission.Score)
            {
                _feedbacks.Enqueue(new PendingFeedback(mission, news.Score - mission.Score));
                Reports.MissionIncreased(map, mission, news.Score >= mission.TargetScore);
            }

            mission.Score = news.Score;
        }

        Account.Get<SagaMap>().Touch();
    }
}

/// <summary>A mission that has got on, to be shown.</summary>
/// <param name="Mission">As it is now.</param>
public sealed record PendingFeedback(SagaMapMission Mission, int PendingDelta);
