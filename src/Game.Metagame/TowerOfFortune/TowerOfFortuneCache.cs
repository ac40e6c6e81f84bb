using Game.Account.TowerOfFortune;
using Protos;

namespace Game.Metagame.TowerOfFortune;

/// <summary>The tower of fortune, and how far the player is in it.</summary>
public sealed class TowerOfFortuneCache(MetagameCacheCollection caches) : MetagameCache<TowerOfFortuneCache, TofInstanceAnswer>(caches)
{
    /// <summary>The tower that the player has heard of last, which may have ended; none until the server has told one.</summary>
    public TofInstance? Tower => Data.Instance;

    public TofPlayerStatus Status => TowerRules.GetStatus(Account);

    public bool HasActiveInstance => TowerRules.FindRunning(Account, Clock.Now()) != null;

    /// <summary>Where the player stands.</summary>
    public TowerOfFortuneFloor CurrentFloor => Tower?.GetFloor(Status.TowerLevel) ?? default;

    /// <summary>What the player has won on this climb, and has yet to bring home.</summary>
    public IReadOnlyList<Reward> PendingRewards => Status.PlayerRewards?.Rewards ?? [];

    /// <summary>What waits at the top.</summary>
    public Reward? GrandPrize => Tower?.AnnouncedPrizes.LastOrDefault();

    /// <summary>How many climbs cost nothing from now on.</summary>
    public int RemainingFreeEntries => Tower is { } tower ? TowerRules.GetRemainingFreeEntries(Account, tower, Clock.Now()) : 0;

    /// <summary>When entries are counted from 0 again, in Unix seconds.</summary>
    public long NextEntryIntervalResetTime => Status.NextEntryIntervalResetTime?.Seconds ?? 0;
}
