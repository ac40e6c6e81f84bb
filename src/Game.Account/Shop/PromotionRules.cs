using Game.Account.AbTests;
using Protos;

namespace Game.Account.Shop;

/// <summary>Tells which promotions run, and by how much they raise what players get. Both ends of their time are out of it.</summary>
public static class PromotionRules
{
    /// <summary>Hardly a match lasts longer, its lobby included.</summary>
    private const ulong SecondsOfMatch = 600;

    /// <summary>Chests hold more gold.</summary>
    public static bool IsCoinRushAvailable(PlayerAccount account, long now) => FindCoinRush(account, now) != null;

    /// <summary>The factor for the gold that screens promise.</summary>
    public static float GetCoinRushMultiplier(PlayerAccount account, long now) => FindCoinRush(account, now)?.ShopChestMultiplier ?? 1;

    /// <summary>None while it does not run; it has a factor for each way to get chests.</summary>
    public static CoinRushSpec? FindCoinRush(PlayerAccount account, long now) =>
        account.IsAbTestFeatureOn("coin_rush") && Promos(account).CoinRushInstance is { } rush && IsWithin(rush.StartTime, rush.EndTime, now) ? rush : null;

    /// <summary>Payments bring more clan tickets.</summary>
    public static bool IsClanBonusAvailable(PlayerAccount account, long now) => Promos(account).ClanBonusInstance is { } bonus && IsWithin(bonus.StartTime, bonus.EndTime, now);

    public static int GetClanBonusMultiplier(PlayerAccount account, long now) => IsClanBonusAvailable(account, now) ? (int)Promos(account).ClanBonusInstance.Multiplier : 1;

    public static bool IsTrophyMultiplierAvailable(PlayerAccount account, long now) => Promos(account).TrophyMultiplierInstance is { } trophies && IsWithin(trophies.StartTime, trophies.EndTime, now);

    public static int GetTrophyMultiplier(PlayerAccount account, long now) => IsTrophyMultiplierAvailable(account, now) ? Promos(account).TrophyMultiplierInstance.Multiplier : 1;

    /// <summary>The factor for the trophies of a match that has just ended. One that began in the promotion's last minute still brings what its lobby has promised.</summary>
    public static int GetTrophyMultiplierOfMatch(PlayerAccount account, long now) =>
        Promos(account).TrophyMultiplierInstance is { } trophies && IsWithin(trophies.StartTime, trophies.EndTime + SecondsOfMatch, now) ? trophies.Multiplier : 1;

    public static bool HasActiveMiniCollection(PlayerAccount account, long now) =>
        Promos(account).MiniCollectionsInstance is { CollectionsMvpSkins.Count: > 0 } collection && IsWithin(collection.StartTime, collection.EndTime, now);

    public static bool IsWithin(ulong start, ulong end, long now) => (ulong)now > start && (ulong)now < end;

    private static LiveopsPromos Promos(PlayerAccount account) => account.Get<LiveopsPromos>().Data;
}
