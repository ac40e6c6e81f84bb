using System.Globalization;
using Engine.Ui;
using Game.Account;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Shop;
using Game.Metagame.Subscriptions;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Two packs for the same price.</summary>
/// <param name="Bundle">Holds fewer gems, and the premium pass.</param>
public sealed record GemsOrPass(ShopProduct Gems, ShopProduct Bundle);

/// <summary>Offers somebody who buys gems to have the premium pass in the place of some of them.</summary>
[Screen]
public sealed partial class PremiumPassBundlePopupViewController : PopupController<PremiumPassBundlePopupView, GemsOrPass>
{
    [Dependency] private partial MetagameSubscriptionCache Pass { get; }

    [Bind] public partial bool WantsPass { get; private set; } = true;

    [Bind] public Reward Gems => Model.Gems.Rewards[0];
    [Bind] public string GemsAmount => Write(Model.Gems);
    [Bind] public string BundleAmount => $"{Write(Model.Bundle)} +";
    [Bind] public IReadOnlyList<ShopBenefit> Perks => [.. ShopBenefit.Of(Pass, Model.Bundle)];
    [Bind] public ShopProduct Product => WantsPass ? Model.Bundle : Model.Gems;

    /// <summary>What the player buys; none if he has left.</summary>
    public ShopProduct? Chosen { get; private set; }

    /// <summary>The choice that a player has instead of a pack of gems; none for most packs, and for who has had a pass.</summary>
    internal static GemsOrPass? Find(MetagameCacheCollection caches, ShopProduct gems) =>
        caches is { FeatureToggleCache.FeatureStatus.SubscriptionBundle: true, SubscriptionCache: { IsAllowedToClaimFreeTrial: true } pass }
        && gems is { Sku: { } sku, IsCurrencyPackage: true }
        && pass.GetSubscriptionBundleIAP(sku) is { } bundleSku && caches.ShopCache.GetIAPWithSKU(bundleSku) is { } bundle
            ? new GemsOrPass(gems, bundle) : null;

    protected override void Present()
    {
        base.Present();
        this.ReportShow();
    }

    protected override void Dismiss()
    {
        this.ReportExit();
        base.Dismiss();
    }

    private static string Write(ShopProduct product) => product.Rewards.First(static reward => reward.IsCurrency).Amount.ToString("N0", CultureInfo.InvariantCulture);

    [Handler] private void ChooseGems() => WantsPass = false;

    [Handler] private void ChoosePass() => WantsPass = true;

    [Handler]
    private void Buy()
    {
        this.ReportClick("BuyPremiumPassButton");
        Chosen = Product;
        Close();
    }

    [Sample]
    private static GemsOrPass Sample()
    {
        var shop = Runtime.Current.Get<MetagameCacheCollection>().ShopCache;
        return new GemsOrPass(shop.GetIAPWithSKU("thicket.gems_medium")!, shop.GetIAPWithSKU("thicket.gems_and_pass")!);
    }

    [Sample] private static void Sample(PlayerAccount account) => ShopSamples.Furnish(account);
}
