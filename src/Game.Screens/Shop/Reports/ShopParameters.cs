/*
 * Turns products and the state of the shop into flat values for analytics events.
 * ProductParameters.Of describes one product, and ShopParameters.Of takes a snapshot of the
 * caches, with lists of offers joined into single strings. PurchaseParameters is only a shape
 * here, without a factory of its own. ShopReportTexts holds the rules for names, kinds and costs,
 * so that events which describe a product in different records agree on them.
 */
using System.Globalization;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Rewards;
using Game.Metagame.Shop;
using Game.Platform.Reporting;
using Protos;

namespace Game.Screens.Shop;

/// <summary>Analytics parameters that describe a product.</summary>
[AnalyticsParameters]
internal sealed record ProductParameters(string? Sku, string OfferUniqueId, float OfferValue, string ProductName, string? Currency, float Cost, string Kind, string Rewards, string? SegmentationId)
{
    /// <param name="justBought">Uses the price that was paid: that of a daily deal rises with each purchase.</param>
    public static ProductParameters Of(ShopProduct product, bool justBought = false)
    {
        // Null for a product that is not a daily deal, whatever justBought says; currency and cost
        // then come from BuyInfo or the IAP price. A daily deal is reported in one currency: 30
        // gems give "hard" and 30, while 0 gems and 200 gold give "soft" and 200.
        var price = product.IsDailyDeal ? justBought ? product.GetPricePaid() : product.GetPrice() : null;
        return new ProductParameters(
            product.Sku, product.ProductId, product.Value, ShopReportTexts.GetName(product),
            price == null ? product.BuyInfo?.Type : price.Gems > 0 ? "hard" : "soft",
            price == null ? ShopReportTexts.GetCost(product) : price.Gems > 0 ? price.Gems : price.Gold,
            ShopReportTexts.GetKind(product), product.Rewards.DescribeForAnalytics(), product.SegmentationId is { Length: > 0 } segment ? segment : null);
    }
}

/// <summary>Analytics parameters that describe a product and the place where it was on sale.</summary>
[AnalyticsParameters]
internal sealed record PurchaseParameters(
    string ShopInteractionId, string InteractionId, string Location, string PlayerId, string? Sku, string? SegmentationId, string? OfferTemplateId,
    string OfferUniqueId, float OfferValue, float Cost, string Kind, string Rewards, string? Currency);

/// <summary>Analytics parameters that list the shop's present offers.</summary>
[AnalyticsParameters]
internal sealed record ShopParameters(
    string CharactersOwned, int BalanceSoft, int BalanceHard,
    string LeagueOfferId, string LeagueOfferRewards, bool LeagueOfferIsIAP, string HugeOfferId, string HugeOfferRewards, bool HugeOfferIsIAP,
    string? SkinOfferId, string? SkinOfferRewards, string? SkinOfferIsIAP, string PrimaryOfferId, string PrimaryOfferRewards, string PrimaryOfferIsIAP,
    string? ScheduledOffer, string? ScheduledOfferRewards, string? EventOffer, string? EventOfferRewards, bool? HasEventShop,
    bool HasOffer, int PiggyBankLevel, int PiggyBankPoints, bool HasFreeOffer, string CardPackOffered, string DiscountedChest)
{
    /// <summary>
    /// Stands for a missing league, huge or primary offer. Missing skin, scheduled and event offers
    /// are reported as null instead.
    /// </summary>
    private const string None = "none";

    /// <summary>
    /// Reads the caches at the time of the call, so two events of one visit can differ. Event
    /// offers do not count towards HasOffer, whereas offers in the other lists count even when they
    /// are bought. HasEventShop is true or null, never false. The chest discount is written with
    /// the invariant culture, so 0.2 stays "0.2" on a device that uses decimal commas.
    /// </summary>
    public static ShopParameters Of(MetagameCacheCollection caches)
    {
        var (shop, account) = (caches.ShopCache, caches.Account);
        var (league, huge) = (shop.LeagueOffer, shop.HugeOffer);
        var (skins, primary, scheduled, events) = (shop.SkinOffers, shop.PrimaryOffers, shop.ScheduledOffers, shop.EventOffers);
        return new ShopParameters(
            InventoryReportTexts.Describe(caches.InventoryCache.GetUnlockedCharacters()), caches.PlayerCache.Gold, caches.PlayerCache.Gems,
            league?.GetOfferUniqueName(account.GetAbTestGroupByKey("league_offer")) ?? None, Rewards(league), league?.OfferProduct.IsIap == true,
            huge?.OfferProduct.ProductId ?? None, Rewards(huge), huge?.OfferProduct.IsIap == true,
            Join(skins, static offer => offer.ItemKey), JoinRewards(skins), Join(skins, static offer => $"{offer.OfferProduct.IsIap}"),
            Join(primary, static offer => offer.ItemKey) ?? None, JoinRewards(primary) ?? None, Join(primary, static offer => $"{offer.OfferProduct.IsIap}") ?? "false",
            Join(scheduled, static offer => Name(offer, "scheduledOffer")), JoinRewards(scheduled),
            Join(events, static offer => Name(offer, "eventOffer")), JoinRewards(events), events.Count > 0 ? true : null,
            league != null || huge != null || skins.Count + primary.Count + scheduled.Count > 0,
            caches.PiggyBankCache.CurrentLevel, caches.PiggyBankCache.CurrentPoints, shop.CountFreeOffersAvailable() > 0,
            string.Join('|', shop.GetAllProducts().Where(static product => product is { IsOffer: true, IsLocked: false }).Select(static product => product.Rewards.NameForAnalytics())),
            string.Create(CultureInfo.InvariantCulture, $"{caches.SubscriptionCache.DiscountedChestType}-{account.Config.Source.ConfigStore?.Subscription?.ChestDiscount ?? 0}"));
    }

    private static string Rewards(MetagameOffer? offer) => offer == null ? None : offer.OfferProduct.Rewards.DescribeForAnalytics();

    /// <summary>
    /// An empty unique name would leave a gap between the separators of the joined list, so a fixed
    /// word takes its place.
    /// </summary>
    private static string Name(MetagameOffer offer, string otherwise) => offer.GetOfferUniqueName("") is { Length: > 0 } name ? name : otherwise;

    /// <summary>Joins the offers that are not bought yet. Null if there are no offers at all.</summary>
    private static string? Join(List<MetagameOffer> offers, Func<MetagameOffer, string> write) =>
        offers.Count == 0 ? null : string.Join('|', offers.Where(static offer => !offer.OfferProduct.IsOfferBought).Select(write));

    /// <summary>
    /// Follows the same rule as Join: null for an empty list, but an empty string if all its offers
    /// are bought. Each offer gets its own brackets and no separator, as in "[a][b]".
    /// </summary>
    private static string? JoinRewards(List<MetagameOffer> offers) =>
        offers.Count == 0 ? null : string.Concat(offers.Where(static offer => !offer.OfferProduct.IsOfferBought).Select(static offer => $"[{offer.OfferProduct.Rewards.DescribeForAnalytics()}]"));
}

/// <summary>Formats products and rewards in the way that the analytics events define.</summary>
internal static class ShopReportTexts
{
    /// <summary>
    /// A float, so that the division keeps the fraction: 499 becomes 4.99 rather than 4.
    /// </summary>
    private const float Hundredths = 100;

    /// <summary>
    /// The title counts only for offers, and only if it is not empty; otherwise the name is made
    /// from the rewards.
    /// </summary>
    public static string GetName(ShopProduct product) =>
        product.IsOffer && product.GetProductUniqueTitle(product.Account.GetAbTestGroupByKey("league_offer")) is { Length: > 0 } title ? title : product.Rewards.NameForAnalytics();

    /// <summary>
    /// The order matters: an offer that is sold for real money is "Iap", not "Offer".
    /// </summary>
    public static string GetKind(ShopProduct product) => product.IsIap ? "Iap" : product.IsOffer ? "Offer" : "Basic";

    /// <summary>
    /// A product with a SKU costs its configured IAP price, converted from hundredths. Without a
    /// SKU the amount comes from BuyInfo, and it is 0 if there is none.
    /// </summary>
    public static float GetCost(ShopProduct product) => product.Sku is { } sku ? product.Account.Config.StoreConfig.GetIapPrice(sku) / Hundredths : product.BuyInfo?.Price ?? 0;
}
