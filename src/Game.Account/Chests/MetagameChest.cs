using Game.Account.AbTests;
using Protos;

namespace Game.Account.Chests;

/// <summary>A chest of a player, or an empty slot for chests won in matches. Times are in Unix seconds.</summary>
/// <param name="Slot">The chest's index among those of the same origin.</param>
public sealed record MetagameChest(PlayerAccount Account, ChestType Origin, int Slot, DataChest Data)
{
    public string ChestId => Data.ChestId;
    public string Type => Data.Type;

    /// <summary>The player's league when the chest was received. It determines price and contents.</summary>
    public int League => (int)Data.League;

    public bool IsNew => Data.IsNew;

    /// <summary>The number of ads that can still shorten the unlocking.</summary>
    public int AdsLeft => (int)Data.AdsLeft;

    public long UnlockTimestamp => (long)Data.UnlockTimestamp;
    public long QueueTimestamp => (long)Data.QueueTimestamp;

    /// <summary>True for an empty slot.</summary>
    public bool IsNull => Type.Length == 0;

    /// <summary>True if the chest is neither unlocked, unlocking nor queued.</summary>
    public bool IsLocked => !IsNull && UnlockTimestamp == 0 && QueueTimestamp == 0;

    /// <summary>True if the player has seen the contents and can still re-roll them.</summary>
    public bool IsOpened => Data.ReRollId.Length > 0;

    /// <summary>The total time to unlock, in seconds.</summary>
    public long TotalSecondsToOpen => Data.Metadata is { SecondsToOpen: > 0 } own ? own.SecondsToOpen : Account.Config.ChestConfig.GetConfigForType(Account, Type).SecondsToOpen;

    public bool IsOnQueue(long now) => !IsNull && now < QueueTimestamp;

    public bool IsUnlocking(long now) => !IsNull && now < UnlockTimestamp && !IsOnQueue(now);

    public bool IsUnlocked(long now) => !IsNull && UnlockTimestamp > 0 && now >= UnlockTimestamp;

    /// <summary>The seconds until the chest is unlocked; the total time if it has not begun.</summary>
    public long GetRemainingTime(long now) => IsLocked || IsOnQueue(now) ? TotalSecondsToOpen : Math.Max(0, UnlockTimestamp - now);

    /// <summary>The seconds until a queued chest is unlocked; 0 for all others.</summary>
    public long GetRemainingTimeOnQueue(long now) => IsOnQueue(now) ? QueueTimestamp + TotalSecondsToOpen - now : 0;

    /// <summary>The price in gems to open the chest now.</summary>
    public int GetPrice(long now) => Account.Config.ChestConfig.GetGemsForTime(GetRemainingTime(now), Account.IsEconomyGroupOne, League);

    public override string ToString() => $"{Origin} {Slot} {Type}";
}
