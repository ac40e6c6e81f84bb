using Game.Account.TowerOfFortune;
using Protos;

namespace Game.Metagame.TowerOfFortune;

/// <summary>The tower of fortune, and the player's progress in it.</summary>
public sealed class TowerOfFortuneCache(MetagameCacheCollection caches) : MetagameCache<TowerOfFortuneCache, TofInstanceAnswer>(caches)
{
    /// <summary>The latest tower, which may have ended; null if the server has not sent one.</summary>
    public TofInstance? Tower => Data.Instance;

    public TofPlayerStatus Status => TowerRules.GetStatus(Account);

    public bool HasActiveInstance => TowerRules.FindRunning(Account, Clock.Now()) != null;

    /// <summary>The floor that the player has reached.</summary>
    public TowerOfFortuneFloor CurrentFloor => Tower?.GetFloor(Status.TowerLevel) ?? default;

    /// <summary>The rewards of the present climb. The player gets them at its end.</summary>
    public IReadOnlyList<Reward> PendingRewards => Status.PlayerRewards?.Rewards ?? [];

    /// <summary>The prize on the last floor; null without a tower.</summary>
    public Reward? GrandPrize => Tower?.AnnouncedPrizes.LastOrDefault();

    /// <summary>The number of free climbs that are left.</summary>
    public int RemainingFreeEntries => Tower is { } tower ? TowerRules.GetRemainingFreeEntries(Account, tower, Clock.Now()) : 0;

    /// <summary>When the number of entries is reset to 0, in Unix seconds.</summary>
    public long NextEntryIntervalResetTime => Status.NextEntryIntervalResetTime?.Seconds ?? 0;
}
