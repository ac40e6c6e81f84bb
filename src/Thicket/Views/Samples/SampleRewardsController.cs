/*
 * Supplies a fixed list of twelve rewards to the view, and Sample gives the account one gold.
 */
using Engine.Ui;
using Game.Account;
using Game.Screens.Navigation;
using Protos;

namespace Thicket.Views;

/// <summary>Rewards with their names, as players receive them.</summary>
[Screen]
internal sealed partial class SampleRewardsController : MenuController<SampleRewardsView>
{
    /// <summary>
    /// Which fields identify a reward depends on its category. Most use Type, the prestige badge
    /// and pin carry only a Key, and the unlocked feature has both. Currency occurs twice, as
    /// "soft" and "hard", with 12500 showing a large amount. The sticker's Type is "locked" and
    /// names no specific sticker.
    /// </summary>
    [Bind]
    public IReadOnlyList<Reward> Rewards { get; } =
    [
        new Reward { Category = RewardCategory.Character, Type = "lion", Amount = 1, Rarity = 4 },
        new Reward { Category = RewardCategory.Skin, Type = "penguin", Amount = 1 },
        new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 12500 },
        new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 80 },
        new Reward { Category = RewardCategory.Item, Type = "vampire_tooth", Amount = 20 },
        new Reward { Category = RewardCategory.Chest, Type = "chest_3", Amount = 1 },
        new Reward { Category = RewardCategory.Sticker, Type = "locked", Amount = 1 },
        new Reward { Category = RewardCategory.CurrencyBoost, Type = "soft", Amount = 20 },
        new Reward { Category = RewardCategory.PrestigeBadge, Key = "prestige_badge_3", Amount = 1 },
        new Reward { Category = RewardCategory.PrestigePreMatchPin, Key = "prestige_pin_3", Amount = 1 },
        new Reward { Category = RewardCategory.UnlockFeature, Type = "clan", Key = "clan", Amount = 1 },
        new Reward { Category = RewardCategory.Seasonal, Type = "tickets", Amount = 12 },
    ];

    [Sample] private static void Sample(PlayerAccount account) => account.Wallet.EarnGold(1);
}
