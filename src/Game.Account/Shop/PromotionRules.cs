using Game.Account.AbTests;
using Game.Account.Chests;
using Protos;

namespace Game.Account.Shop;

/// <summary>Finds running promotions and their multipliers. Start and end time themselves are excluded.</summary>
public static class PromotionRules
{
    /// <summary>Hardly any match takes longer, including its lobby.</summary>
    public const int SecondsOfMatch = 600;

    /// <summary>True while chests contain more gold.</summary>
    public static bool IsCoinRushAvailable(PlayerAccount account, long now) => FindCoinRush(account, now) != null;

    /// <summary>The factor for gold from chests. Won and free chests without a factor of their own have that of bought ones, which screens announce.</summary>
    public static float GetCoinRushMultiplier(PlayerAccount account, long now, ChestType origin = ChestType.ShopChest)
    {
        if (FindCoinRush(account, now) is not { } rush)
            return 1;

        var own = origin switch
        {
            ChestType.MatchChest => rush.MatchChestMultiplier,
            ChestType.FreeChest => rush.FreeChestMultiplier,
            _ => 0,
        };
        return own > 0 ? own : rush.ShopChestMultiplier;
    }

    /// <summary>The promotion for gold from chests; null if it is not running. It has a factor for each origin of chests.</summary>
    public static CoinRushSpec? FindCoinRush(PlayerAccount account, long now) =>
        account.IsAbTestFeatureOn("coin_rush") && Promos(account).CoinRushInstance is { } rush && IsWithin(rush.StartTime, rush.EndTime, now) ? rush : null;

    /// <summary>True while payments give more clan tickets.</summary>
    public static bool IsClanBonusAvailable(PlayerAccount account, long now) => Promos(account).ClanBonusInstance is { } bonus && IsWithin(bonus.StartTime, bonus.EndTime, now);

    public static int GetClanBonusMultiplier(PlayerAccount account, long now) => IsClanBonusAvailable(account, now) ? (int)Promos(account).ClanBonusInstance.Multiplier : 1;

    public static bool IsTrophyMultiplierAvailable(PlayerAccount account, long now) => Promos(account).TrophyMultiplierInstance is { } trophies && IsWithin(trophies.StartTime, trophies.EndTime, now);

    public static int GetTrophyMultiplier(PlayerAccount account, long now) => IsTrophyMultiplierAvailable(account, now) ? Promos(account).TrophyMultiplierInstance.Multiplier : 1;

    /// <summary>The factor for the trophies of a match that has just ended. It also applies
    /// if the promotion ended during the match, since the lobby has shown it.</summary>
    public static int GetTrophyMultiplierOfMatch(PlayerAccount account, long now) =>
        Promos(account).TrophyMultiplierInstance is { } trophies && IsWithin(trophies.StartTime, trophies.EndTime + SecondsOfMatch, now) ? trophies.Multiplier : 1;

    public static bool HasActiveMiniCollection(PlayerAccount account, long now) =>
        Promos(account).MiniCollectionsInstance is { CollectionsMvpSkins.Count: > 0 } collection && IsWithin(collection.StartTime, collection.EndTime, now);

    public static bool IsWithin(ulong start, ulong end, long now) => (ulong)now > start && (ulong)now < end;

    private static LiveopsPromos Promos(PlayerAccount account) => account.Get<LiveopsPromos>().Data;
}
