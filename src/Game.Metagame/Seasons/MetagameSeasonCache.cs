using Game.Account.Seasons;
using Protos;

namespace Game.Metagame.Seasons;

/// <summary>The present season, and the last one whose beginning the player has seen.</summary>
public sealed class MetagameSeasonCache : MetagameCache<MetagameSeasonCache, DataSeason>
{
    private const long RecentSeconds = 30;

    private long _recentUntil;

    public MetagameSeasonCache(MetagameCacheCollection caches) : base(caches) => React(() => Clock.GetTurnToAsk(SeasonEnds), _ => NotifyObservers());

    public int CurrentId => (int)Data.CurrentSeasonId;

    /// <summary>True if a new season has begun and the player has not seen it yet.</summary>
    public bool WasReset => Data.CurrentSeasonId != Data.LastAcknowledgedSeason;

    /// <summary>True if the season has ended and the server has not yet sent the next one.</summary>
    public bool SeasonEnds => SeasonRules.IsOver(Account, Clock.Now());

    public bool HaveSeenCurrentSeason() => Data.LastAcknowledgedSeason >= Data.CurrentSeasonId;

    public void UpdateSeasonSeen() => SeasonRules.See(Account);

    /// <summary>The seconds until the next season. Also correct while the server has not started the present one for this player.</summary>
    public long GetRemainingTimeInSeconds()
    {
        var (now, config) = (Clock.Now(), Config.SeasonConfig);
        return Math.Max(0, (SeasonEnds ? config.GetEnd(config.GetSeasonAt(now)) : (long)Data.CurrentSeasonEndsAt) - now);
    }

    /// <summary>True for half a minute after a season reset. The result of a match
    /// that arrives in this time is already contained in the new trophies.</summary>
    public bool HasSeasonChangedRecently() => Clock.Now() < _recentUntil;

    internal void NoteChange() => _recentUntil = Clock.Now() + RecentSeconds;
}
