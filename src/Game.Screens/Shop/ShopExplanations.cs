/*
 * Decides which products can be explained and what the player then sees. Has tells ShopProductView
 * whether a card has something to explain. Show tests the same conditions in turn and answers the
 * first match with a popup or a message, without waiting for the popup to close. Glance describes
 * a product's chest both for Show and for the confirmation in ShopPurchases.
 */
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Platform.Clock;
using Game.Platform.Reporting;
using Game.Screens.BattlePass;
using Game.Screens.Chests;
using Game.Screens.Help;
using Game.Screens.Navigation;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Explains products in more detail than their cards have room for.</summary>
internal sealed partial class ShopExplanations
{
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial ShopPurchases Purchases { get; }
    [Dependency] private partial SafeClock Clock { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>
    /// Must list the same conditions as the branches of Show. A condition found only here would
    /// promise an explanation that never opens, and one found only there could not be reached from
    /// a card.
    /// </summary>
    public static bool Has(ShopProduct product) => product.Offer is { HasEnvironmentalImpact: true } || product.IsPiggyBank || IsLotsOfTokens(product) || product.HasRandomSkin || HoldsChest(product) || IsPass(product) || CurrencyPackageLeagueBonusPopupViewController.HasBonus(product) || product.Rewards.HasPackReward;

    /// <summary>Returns the product's first chest, as it is in the player's league.</summary>
    public static ChestGlance Glance(ShopProduct product, string placement) =>
        new(ChestGlance.Imagine(product.Account, product.Rewards.First(static reward => reward.IsChestReward).Type), placement);

    /// <summary>
    /// The order of the branches sets their priority, since only the first match is shown. An offer
    /// with environmental impact that also holds a chest shows the message, not the chest.
    /// </summary>
    public void Show(ShopProduct product)
    {
        if (product.Offer is { HasEnvironmentalImpact: true })
        {
            Analytics.Send(new ImpactShown(product.SegmentationId));
            Wireframe.ShowMessage("environmental_impact", ToastMessageType.Confirmation);
        }
        else if (product.IsPiggyBank)
            Screens.Open<HowDoesItWorkPopupViewController>(HowDoesItWorkTutorials.PiggyBankTutorial).Forget();
        else if (IsLotsOfTokens(product))
            Screens.Open<LotsOfTokensInfoPopupViewController>(product).Forget();
        else if (product.HasRandomSkin)
            ListSkins(product);
        else if (HoldsChest(product))
            Screens.Open<ChestPopupViewController>(Glance(product, "shop_offer")).Forget();
        else if (IsPass(product))
        {
            // IsOnItsWay also tells the player about the delay, so nothing else needs to be shown
            // here. Opening the popup anyway would offer the pass a second time while a payment is
            // pending.
            if (!Purchases.IsOnItsWay(product))
                Screens.Open<PremiumPassPopupViewController>().Forget();
        }
        else if (CurrencyPackageLeagueBonusPopupViewController.HasBonus(product))
            Screens.Open<CurrencyPackageLeagueBonusPopupViewController>(product).Forget();
        else if (product.Rewards.HasPackReward)
            Screens.Open<CardPackInfoPopupViewController>(product).Forget();
    }

    /// <summary>Lists the skins that can be drawn.</summary>
    private void ListSkins(ShopProduct product)
    {
        // First throws if there is no skin among the rewards, so this relies on HasRandomSkin,
        // which Show has checked. A rarity above 0 selects the legendary heading.
        var tier = product.Rewards.First(static reward => reward.IsSkin).Rarity;
        var names = RewardTexts.GetAvailableSkinsForRewardAsText(product.Account, tier, Clock.Now());
        // With no names left to draw, the title says so and the description stays empty.
        Screens.Open<GenericPopupViewController>(setup: popup => (popup.Heading, popup.DescriptionTitle, popup.Description) = (
            Localize(tier > 0 ? "random_legendary_skin" : "random_skin"), Localize(names.Length > 0 ? "skin_reward_description" : "no_skin_reward"), names)).Forget();
    }

    /// <summary>Whether the product contains chests whose contents can be explained. Single chests show theirs in their confirmation.</summary>
    private static bool HoldsChest(ShopProduct product) => product is { IsSpecialOffer: true, IsSimpleEventProduct: false, HasAnyChests: true };

    /// <summary>Whether the product is the premium pass, whose best rewards and terms are in a popup of its own.</summary>
    private static bool IsPass(ShopProduct product) => product.Rewards is [{ Category: RewardCategory.Subscription }];

    /// <summary>
    /// Goes by the card's template, not by the rewards themselves.
    /// </summary>
    private static bool IsLotsOfTokens(ShopProduct product) => product.Visual.TemplateType == ShopProductTemplateType.HugeOfferLotsOfTokens;

    [AnalyticsEvent("ShowEnvironmentalImpactInfo")] private sealed record ImpactShown(string Location);
}
