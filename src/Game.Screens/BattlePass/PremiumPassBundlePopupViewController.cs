using System.Globalization;
using Engine.Ui;
using Game.Account;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Screens.Navigation;
using Game.Screens.Settings;
using Game.Screens.Shop;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.BattlePass;

/// <summary>Offers a buyer of gems a choice: the gems, or fewer gems with a premium pass for the same price.</summary>
[Screen]
public sealed partial class PremiumPassBundlePopupViewController : PopupController<PremiumPassBundlePopupView, PassBundle>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial LegalPages LegalPages { get; }

    /// <summary>The product that the player wants to buy; none if the player has closed the popup.</summary>
    public ShopProduct? Chosen { get; private set; }

    [Bind] public partial bool IsBundle { get; private set; } = true;

    [Bind] public string Title => Localize("select_subscription_bundle_offer");
    [Bind] public Reward Gems => Model.Gems.Rewards[0];
    [Bind] public Reward? BundledGems => Model.Bundle.Rewards.FirstOrDefault(static reward => reward.Category == RewardCategory.Currency);
    [Bind] public string GemsName => Gems.GetLocalizedName();
    [Bind] public string PassName => PassPerks.GetTitle(Caches, Model.Bundle.Sku);
    [Bind] public IReadOnlyList<ShopBenefit> Perks => [.. PassPerks.ListForMissions(Caches)];

    /// <summary>The selected product. The button shows its price, in case an operator has changed only one of both.</summary>
    [Bind] public ShopProduct Product => IsBundle ? Model.Bundle : Model.Gems;

    protected override void Present()
    {
        base.Present();
        this.ReportShow(interaction: BattlePassRoadViewController.Visit);
    }

    protected override void Dismiss()
    {
        this.ReportExit(interaction: BattlePassRoadViewController.Visit);
        base.Dismiss();
    }

    [Handler] private void ChooseGems() => IsBundle = false;
    [Handler] private void ChooseBundle() => IsBundle = true;

    [Handler]
    private void Buy()
    {
        this.ReportClick("BuyPremiumPassButton", interaction: BattlePassRoadViewController.Visit);
        Chosen = Product;
        Close();
    }

    [Handler] private void OpenPrivacyPolicy() => LegalPages.ReadPrivacyPolicy();
    [Handler] private void OpenTermsOfService() => LegalPages.ReadTermsOfService();

    [Sample] private static void Sample(PlayerAccount account) => BattlePassSamples.Furnish(account);

    [Sample]
    private static PassBundle Sample()
    {
        var shop = Runtime.Current.Get<MetagameCacheCollection>().ShopCache;
        return new PassBundle(shop.GetProductWithId("thicket.gems_medium")!, shop.GetProductWithId("thicket.gems_and_pass")!);
    }
}

/// <summary>A pack of gems, and the bundle with a premium pass for the same price.</summary>
public sealed partial record PassBundle(ShopProduct Gems, ShopProduct Bundle)
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>Finds the bundle of a pack. Some packs have one, for players who never had a premium pass.</summary>
    public static PassBundle? Find(ShopProduct product) =>
        Caches.FeatureToggleCache.FeatureStatus.SubscriptionBundle && Caches.SubscriptionCache.WasNeverSubscriber && product.Sku is { } sku
            && Caches.SubscriptionCache.GetSubscriptionBundleIAP(sku) is { } id && Caches.ShopCache.GetProductWithId(id) is { } bundle
                ? new PassBundle(product, bundle)
                : null;
}
