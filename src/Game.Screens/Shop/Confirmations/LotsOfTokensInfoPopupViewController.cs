/*
 * Filters the rewards of the product that the popup opens with down to characters, which the view
 * binds to.
 */
using Engine.Ui;
using Game.Account;
using Game.Account.Shop;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Lists the animals whose tokens a large offer contains.</summary>
[Screen]
public sealed partial class LotsOfTokensInfoPopupViewController : PopupController<LotsOfTokensInfoPopup, ShopProduct>
{
    /// <summary>
    /// Builds a new list on each read, in the rewards' order; empty without character rewards.
    /// </summary>
    [Bind] public IReadOnlyList<Reward> Tokens => [.. Model.Rewards.Where(static reward => reward.Category == RewardCategory.Character)];

    /// <summary>
    /// All five rewards are characters, so Tokens keeps five entries of 100.
    /// </summary>
    [Sample] private static ShopProduct Sample() => ShopSamples.Offer([.. new[] { "lion", "cat", "owl", "penguin", "panda" }.Select(static animal => ShopSamples.Make(RewardCategory.Character, animal, 100))]);
    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
