using Game.Account.Seasons;
using Protos;

namespace Game.Metagame.Seasons;

/// <summary>The season that runs, and the last one that the player has seen end.</summary>
public sealed class MetagameSeasonCache : MetagameCache<MetagameSeasonCache, DataSeason>
{
    private const long RecentSeconds = 30;

    private long _recentUntil;

    public MetagameSeasonCache(MetagameCacheCollection caches) : base(caches) => React(() => Clock.GetTurnToAsk(SeasonEnds), _ => NotifyObservers());

    public int CurrentId => (int)Data.CurrentSeasonId;

    /// <summary>A new season has begun that the player does not know of.</summary>
    public bool WasReset => Data.CurrentSeasonId != Data.LastAcknowledgedSeason;

    /// <summary>The season is over, and the server has not said yet what comes next.</summary>
    public bool SeasonEnds => SeasonRules.IsOver(Account, Clock.Now());

    public bool HaveSeenCurrentSeason() => Data.LastAcknowledgedSeason >= Data.CurrentSeasonId;

    public void UpdateSeasonSeen() => SeasonRules.See(Account);

    /// <summary>The time until the next season, also while the server has not begun it.</summary>
    public long GetRemainingTimeInSeconds()
    {
        var (now, config) = (Clock.Now(), Config.SeasonConfig);
        return Math.Max(0, (SeasonEnds ? config.GetEnd(config.GetSeasonAt(now)) : (long)Data.CurrentSeasonEndsAt) - now);
    }

    /// <summary>For half a minute after a season, a match may arrive that the new trophies include.</summary>
    public bool HasSeasonChangedRecently() => Clock.Now() < _recentUntil;

    internal void NoteChange() => _recentUntil = Clock.Now() + RecentSeconds;
}
