using Game.Account.SagaMaps;
using Game.Platform.Preferences;
using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>The player's saga map: a path of levels with missions.</summary>
public sealed partial class MetagameSagaMapCache(MetagameCacheCollection caches) : MetagameCache<MetagameSagaMapCache, SagaMap>(caches)
{
    private const int SecondsOfNews = 3;

    private readonly Queue<PendingFeedback> _feedbacks = [];
    private (IReadOnlyList<int> Levels, long Until) _unlocked = ([], 0);

    [Dependency] private static partial SagaMapReports Reports { get; }

    /// <summary>The present map; null if the server has not sent one yet.</summary>
    public SagaMap? Map => SagaMapRules.Find(Account);

    public bool HasData => Map != null;
    public bool IsExpired => SagaMapRules.IsExpired(Account, Clock.Now());

    /// <summary>True if the player knows the rules of this map: they were shown on
    /// this device, or a level was claimed, perhaps on another device.</summary>
    public bool WasCurrentRulesPopupShown => PlayerPreferences.LastSagaMapRulesPopupShown == Map?.Expiration.Seconds || Map?.Levels.Any(static level => level.Claimed) == true;

    /// <summary>The levels that the last claim has unlocked. Empty again after a few seconds.</summary>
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

    /// <summary>Returns the next mission whose progress has not been shown, in order of progress; null if there is none.</summary>
    public PendingFeedback? GetPendingFeedback() => _feedbacks.TryDequeue(out var feedback) ? feedback : null;

    /// <summary>Applies the progress from a match.</summary>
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

/// <summary>The progress of a mission that a screen should show.</summary>
/// <param name="Mission">The mission with its present score.</param>
public sealed record PendingFeedback(SagaMapMission Mission, int PendingDelta);
