/*
 * Provides a fixed list of rewards to which a view can bind, covering many categories with several
 * amounts, keys and rarities. The list is built once per sheet, mostly through Make, which fills
 * in the fields that a row leaves out. It stays the same afterwards, as the property has no
 * setter.
 */
using Engine.Ui;
using Protos;

namespace Thicket.Views;

/// <summary>Shows all kinds of rewards side by side, in the size of a list.</summary>
internal sealed partial class PrizeSheet : UiBehaviour
{
    /// <summary>
    /// Rows differ in what decides a picture: some have only a type, others a key such as
    /// "gold_small", or a rarity. The ranges produce numbered names, "chest_0" to "chest_10" and
    /// badges and portraits 1 to 5, so a picture is needed for each number. The types "locked",
    /// "unlocked" and "prefer_unlocked" name no particular animal or item. The trophy belt is
    /// written out in full because Make cannot give an item a receiver, here "rhino".
    /// </summary>
    [Bind]
    public IReadOnlyList<Reward> Rewards { get; } =
    [
        Make(RewardCategory.Character, "locked", 1), Make(RewardCategory.Character, "lion", 1), Make(RewardCategory.Character, "cat", 25), Make(RewardCategory.Character, "unlocked", 40),
        Make(RewardCategory.Skin, "penguin", 1), Make(RewardCategory.Skin, "panda", 2, rarity: 1), Make(RewardCategory.Skin, "locked", 1), new Reward { Category = RewardCategory.Skin, Type = "locked", Amount = 1, Rarity = 1 },
        Make(RewardCategory.Sticker, "frog_skin0_type1", 1), Make(RewardCategory.Sticker, "locked", 1), Make(RewardCategory.Sticker, "mastery_sticker", 1),

        Make(RewardCategory.Currency, "soft", 60), Make(RewardCategory.Currency, "soft", 250, "gold_small"), Make(RewardCategory.Currency, "soft", 700, "gold_medium"), Make(RewardCategory.Currency, "soft", 1700, "gold_large"),
        Make(RewardCategory.Currency, "soft", 4500, "gold_huge"), Make(RewardCategory.Currency, "soft", 9500, "gold_giant"), Make(RewardCategory.Currency, "soft", 20_000, "gold_endless"),
        Make(RewardCategory.Currency, "hard", 5), Make(RewardCategory.Currency, "hard", 80, "gems_small"), Make(RewardCategory.Currency, "hard", 220, "gems_medium"), Make(RewardCategory.Currency, "hard", 430, "gems_large"),
        Make(RewardCategory.Currency, "hard", 1000, "gems_huge"), Make(RewardCategory.Currency, "hard", 1950, "gems_giant"), Make(RewardCategory.Currency, "hard", 5200, "gems_endless"),
        Make(RewardCategory.Seasonal, "tickets", 35), Make(RewardCategory.Energy, "energy", 3), Make(RewardCategory.CurrencyBoost, "soft", 20, "gold_boost"),

        .. Enumerable.Range(0, 11).Select(static number => Make(RewardCategory.Chest, $"chest_{number}", 1)),

        Make(RewardCategory.Item, "coffee_mug", 12, rarity: 1), Make(RewardCategory.Item, "leaf_cape", 8, rarity: 2), Make(RewardCategory.Item, "vampire_tooth", 4, rarity: 3),
        new Reward { Category = RewardCategory.Item, Type = "trophy_belt", Amount = 2, Rarity = 4, ReceiverChar = "rhino" },
        .. Enumerable.Range(1, 4).Select(static rarity => Make(RewardCategory.Item, "prefer_unlocked", 10, rarity: (uint)rarity)),
        Make(RewardCategory.Pack, "pack_rarity_1", 1, rarity: 1), Make(RewardCategory.Pack, "pack_rarity_3", 3, rarity: 3), Make(RewardCategory.Card, "card", 1, rarity: 4),

        .. Enumerable.Range(1, 5).Select(static number => Make(RewardCategory.PrestigeBadge, "", 1, $"prestige_badge_{number}")),
        .. Enumerable.Range(1, 5).Select(static number => Make(RewardCategory.PrestigePortrait, "", 1, $"prestige_portrait_{number}")),
        Make(RewardCategory.PrestigePreMatchPin, "", 1, "prestige_pin_4"),

        Make(RewardCategory.PrestigePreMatchPin, "", 1, "prestige_pin_2"), Make(RewardCategory.PrestigePedestal, "", 1, "prestige_pedestal_3"), Make(RewardCategory.PrestigePedestal, "", 1, "prestige_pedestal_5"),
        Make(RewardCategory.PrimalInstinct, "lion", 1), Make(RewardCategory.Subscription, "week", 1, "premium_pass"), Make(RewardCategory.BattlePassPoints, "", 150, "battle_pass_points"),
        Make(RewardCategory.Treats, "owl", 30), Make(RewardCategory.BlastPick, "", 5, "blast_pick"), Make(RewardCategory.Bomb, "", 1), Make(RewardCategory.UnlockFeature, "clan", 1), Make(RewardCategory.UnlockFeature, "events", 1),
    ];

    /// <summary>
    /// Leaves key and receiver as empty strings rather than null, and rarity at 0, unless a row
    /// says otherwise. Only a primal instinct gets a receiver, copied from its type: "lion" becomes
    /// both Type and ReceiverChar. The method must stay static, since the initializer of Rewards
    /// calls it before the instance can be used.
    /// </summary>
    private static Reward Make(RewardCategory category, string type, uint amount, string key = "", uint rarity = 0) =>
        new() { Category = category, Type = type, Amount = amount, Key = key, Rarity = rarity, ReceiverChar = category is RewardCategory.PrimalInstinct ? type : "" };
}
