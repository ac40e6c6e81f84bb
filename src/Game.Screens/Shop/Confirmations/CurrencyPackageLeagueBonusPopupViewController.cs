/*
 * Splits a pack of currency into the amount of the first league and what the player's league adds
 * to it. The total is the product's first reward, and the base is the first reward that the
 * product's data lists for league 1. HasBonus makes the same comparison for a product without
 * opening the popup.
 */
using System.Globalization;
using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Explains how much the player's league adds to a pack of gold or gems.</summary>
[Screen]
public sealed partial class CurrencyPackageLeagueBonusPopupViewController : PopupController<CurrencyPackageLeagueBonusPopup, ShopProduct>
{
    /// <summary>The amount in the first league.</summary>
    [Bind] public string BaseAmount => Write(Base);

    /// <summary>
    /// The amounts are unsigned, so the total must not be below the base: 325 and 250 give "+75",
    /// but a negative difference would wrap around to a huge number.
    /// </summary>
    [Bind] public string Bonus => $"+{Write(Amount - Base)}";
    [Bind] public string Total => Write(Amount);
    [Bind] public Reward Content => Model.Rewards[0];
    [Bind] public string League => Localize("league_x_bonus", Model.Account.Player.Data.League);

    /// <summary>Whether the player's league adds to the pack.</summary>
    internal static bool HasBonus(ShopProduct product) => product.IsCurrencyPackage && product.Rewards[0].Amount > GetBase(product);

    private uint Amount => Content.Amount;
    private uint Base => GetBase(Model);

    /// <summary>
    /// If league 1 has no rewards, the product's own amount serves as the base, so the bonus is 0
    /// and HasBonus is false. ProductData must not be null here.
    /// </summary>
    private static uint GetBase(ShopProduct product) => product.ProductData!.GetRewards(product.Account.IsEconomyGroupOne, 1) is [var first, ..] ? first.Amount : product.Rewards[0].Amount;

    /// <summary>
    /// The invariant culture writes 12500 as "12,500" in every language.
    /// </summary>
    private static string Write(uint amount) => amount.ToString("N0", CultureInfo.InvariantCulture);

    [Sample]
    private static ShopProduct Sample()
    {
        var pack = ShopSamples.Make(RewardCategory.Currency, "hard", 250);
        var product = new ShopProduct(ShopSamples.Offer(pack).Account, new Product { Rewards = { pack }, BuyInfo = new BuyInfo { Type = "sku" } }, ShopSections.HardCurrency);
        // GetBase reads the entry for league 1, so the sample needs it beside the larger one for
        // league 4.
        product.ProductData!.RewardsByPlayerLeague.Add(1, new RewardList { Rewards = { pack } });
        product.ProductData.RewardsByPlayerLeague.Add(4, new RewardList { Rewards = { ShopSamples.Make(RewardCategory.Currency, "hard", 325) } });
        return product;
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        ShopSamples.Furnish(account);
        account.AbTests.Data.Groups["economy_group_one"] = "true";
        account.AbTests.Touch();
    }
}
