using Game.Account.AbTests;
using Protos;

namespace Game.Account.Chests;

/// <summary>A chest of a player, or one of the places for those that he wins in matches, which may be empty. Times are Unix seconds.</summary>
/// <param name="Slot">Its number among those of the same origin.</param>
public sealed record MetagameChest(PlayerAccount Account, ChestType Origin, int Slot, DataChest Data)
{
    public string ChestId => Data.ChestId;
    public string Type => Data.Type;

    /// <summary>The league in which the player got the chest; prices and contents go by it.</summary>
    public int League => (int)Data.League;

    public bool IsNew => Data.IsNew;

    /// <summary>How many advertisements may still shorten the unlocking.</summary>
    public int AdsLeft => (int)Data.AdsLeft;

    public long UnlockTimestamp => (long)Data.UnlockTimestamp;
    public long QueueTimestamp => (long)Data.QueueTimestamp;

    /// <summary>The place is empty.</summary>
    public bool IsNull => Type.Length == 0;

    /// <summary>Nobody has begun to unlock the chest.</summary>
    public bool IsLocked => !IsNull && UnlockTimestamp == 0 && QueueTimestamp == 0;

    /// <summary>The player has seen the contents and may still draw again.</summary>
    public bool IsOpened => Data.ReRollId.Length > 0;

    /// <summary>The seconds that the unlocking takes altogether.</summary>
    public long TotalSecondsToOpen => Data.Metadata is { SecondsToOpen: > 0 } own ? own.SecondsToOpen : Account.Config.ChestConfig.GetConfigForType(Account, Type).SecondsToOpen;

    public bool IsOnQueue(long now) => !IsNull && now < QueueTimestamp;

    public bool IsUnlocking(long now) => !IsNull && now < UnlockTimestamp && !IsOnQueue(now);

    public bool IsUnlocked(long now) => !IsNull && UnlockTimestamp > 0 && now >= UnlockTimestamp;

    /// <summary>The seconds until the chest could be opened if it were unlocked from now on, or already is.</summary>
    public long GetRemainingTime(long now) => IsLocked || IsOnQueue(now) ? TotalSecondsToOpen : Math.Max(0, UnlockTimestamp - now);

    /// <summary>The seconds until a chest that waits for another will be unlocked; 0 for all others.</summary>
    public long GetRemainingTimeOnQueue(long now) => IsOnQueue(now) ? QueueTimestamp + TotalSecondsToOpen - now : 0;

    /// <summary>The gems that it costs to open the chest now.</summary>
    public int GetPrice(long now) => Account.Config.ChestConfig.GetGemsForTime(GetRemainingTime(now), Account.IsEconomyGroupOne, League);

    public override string ToString() => $"{Origin} {Slot} {Type}";
}
