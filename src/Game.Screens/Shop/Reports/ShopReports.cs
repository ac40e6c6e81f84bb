/*
 * Builds analytics events from a product and the present state of the caches, and hands them to
 * GameAnalytics. The steps of a purchase share Describe, while visits, clicks and the confirmation
 * popups carry a whole ShopParameters snapshot. Buy and FailToBuy report the outcome of a
 * purchase, and a PopupSale can replace the shop's own event there. Dynamic offers send an
 * additional message when they are shown and when they are bought. Balances, time and interaction
 * IDs are read while a method runs, so each call belongs at the very moment that it reports.
 */
using Game.Account.Shop;
using Game.Account.Subscriptions;
using Game.Metagame;
using Game.Metagame.Players;
using Game.Metagame.Rewards;
using Game.Metagame.Shop;
using Game.Platform.Clock;
using Game.Platform.Reporting;
using Game.Platform.Web;
using Google.Protobuf.WellKnownTypes;
using Protos.Catalog;

namespace Game.Screens.Shop;

/// <summary>Tells analytics what players see, select and buy in the shop.</summary>
[Service<IShopAnalytics>]
public sealed partial class ShopReports : IShopAnalytics
{
    /// <summary>The name of the interaction that covers a visit to the shop.</summary>
    public const string Visit = "shop";

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>
    /// Looked up by name, so events sent during other interactions can still be tied to the visit.
    /// </summary>
    private string VisitId => Analytics.GetInteractionId(Visit);
    /// <summary>
    /// The current interaction, read anew for each event. Starting another interaction between two
    /// events gives them different IDs.
    /// </summary>
    private string InteractionId => Analytics.InteractionId;

    /// <summary>
    /// Implemented explicitly, like the two methods below, so these can be called only through
    /// IShopAnalytics.
    /// </summary>
    void IShopAnalytics.PurchaseStarted(string location, ShopProduct product) => Analytics.Send(new Started(Describe(location, product)));

    void IShopAnalytics.PurchaseSuccess(string location, ShopProduct product, string transactionId)
    {
        Analytics.Send(new Succeeded(Describe(location, product), transactionId));
        // Adds the message for dynamic offers; other products send nothing more.
        TellBought(product, transactionId);
    }

    void IShopAnalytics.PurchaseFailed(string location, ShopProduct product, string error) => Analytics.Send(new Failed(Describe(location, product), error));

    internal void ShowShop()
    {
        // The visit is reported before its offers. Each offer then yields two events, one for
        // being shown and one for being on sale.
        Analytics.Send(new Entered(VisitId, ShopParameters.Of(Caches)));
        foreach (var offer in Caches.ShopCache.GetAllOffers())
        {
            OfferShow("shop", offer.OfferProduct);
            PurchaseOpportunity("shop", offer.OfferProduct);
        }
    }

    internal void ExitShop() => Analytics.Send(new Left(VisitId, ShopParameters.Of(Caches)));

    /// <summary>Reports that a product shows where the player can buy it.</summary>
    /// <param name="others">The products beside it, if the player chooses among a few.</param>
    internal void PurchaseOpportunity(string location, ShopProduct product, IEnumerable<ShopProduct>? others = null)
    {
        // Must come before Describe, which copies the current interaction ID into the event.
        Analytics.StartInteractionIfNeeded();
        // Null means that the caller named no neighbours, whereas an empty list gives an empty
        // string. Two neighbours give "first|second".
        Analytics.Send(new Opportunity(Describe(location, product), others == null ? null : string.Join('|', others.Select(ShopReportTexts.GetName))));
    }

    internal void PurchaseAttempt(string location, ShopProduct product) => Analytics.Send(new Attempt(Describe(location, product)));

    internal void ShopOfferClicked(ShopProduct product)
    {
        // Read once, so that the discount and the check of the player's balance refer to the same
        // moment.
        var now = Caches.Clock.Now();
        // Whether the player can afford the product is left null for an IAP, as no balance in the
        // game decides that.
        Analytics.Send(new Clicked(InteractionId, VisitId, GetDiscount(product, now), product.IsIap ? null : product.HasEnoughCurrency(now), ShopParameters.Of(Caches), ProductParameters.Of(product)));
    }

    internal void AttemptBuyAction(string location, ShopProduct product) =>
        Analytics.Send(new BuyAttempt(VisitId, InteractionId, location, ShopParameters.Of(Caches), ProductParameters.Of(product)));

    /// <param name="price">The currencies that were taken from the account.</param>
    /// <param name="popup">The events of a popup that has sold the product outside of the shop.</param>
    internal void Buy(string location, ShopProduct product, ShopPurchase purchase, ShopCurrency price, PopupSale? popup)
    {
        if (product.IsStarterOffer)
            Analytics.Send(new BoughtStarterPack());

        // Only real payments change the counters; purchases with gems or gold leave them alone.
        if (product.IsIap)
            CountPayment(product);

        // The balances are sent as those after the purchase, so the cache must already hold the
        // new amounts when Buy is called.
        var player = Caches.PlayerCache;
        // A popup's event takes the place of the shop's own, so just one of them is sent. The
        // deltas are rewards minus price: a pack that costs 50 gems and gives 200 gold reports -50
        // gems and +200 gold. The product is described with the price paid, because the next price
        // of a daily deal may already be higher.
        Analytics.Send(popup?.Bought(ProductParameters.Of(product)) ?? new Bought(
            VisitId, InteractionId, location, GetDiscount(product, Caches.Clock.Now()), purchase.TransactionId, new StatusParameters(Caches),
            product.GemRewards - price.Gems, product.GoldRewards - price.Gold, player.Gems, player.Gold,
            Caches.Account.Config.LeagueConfig.GetLeagueMultiplier(player.League), ProductParameters.Of(product, justBought: true)));
        // Sent for popup sales too, unlike the shop's own event above.
        Analytics.Send(new OfferBought(
            player.PublicId, product.Sku, purchase.TransactionId, product.ProductId, product.Value, ShopReportTexts.GetName(product), ShopReportTexts.GetCost(product),
            ShopReportTexts.GetKind(product), product.Rewards.DescribeForAnalytics(), product.BuyInfo?.Type));
        TellBought(product, purchase.TransactionId);
    }

    /// <summary>Reports the tickets that the player's clan has added to a purchase.</summary>
    internal void ClanTicketVariation(int tickets)
    {
        // A purchase that brought no tickets is no variation and sends nothing. The cached ticket
        // balance goes out as the balance after the change, so the cache must be up to date by
        // then.
        if (tickets != 0)
            Analytics.Send(new TicketsEarned(VisitId, "clanTickets", Caches.PlayerCache.ClanTickets, tickets));
    }

    /// <summary>
    /// Sends one event: the popup's, if a popup made the sale, or else the shop's with the visit
    /// and the product.
    /// </summary>
    internal void FailToBuy(ShopProduct product, string code, PopupSale? popup) =>
        Analytics.Send(popup?.Failed(code) ?? new BuyFailed(InteractionId, VisitId, code, ProductParameters.Of(product)));

    internal void OpenBuyConfirmationPopup(ShopProduct product) => Analytics.Send(new ConfirmationOpened(VisitId, InteractionId, ShopParameters.Of(Caches), ProductParameters.Of(product)));

    /// <summary>
    /// Unlike the event for opening, this one names no product; the interaction ID is what links
    /// the two.
    /// </summary>
    internal void CloseBuyConfirmationPopup() => Analytics.Send(new ConfirmationClosed(VisitId, InteractionId, ShopParameters.Of(Caches)));

    internal void OpenNotEnoughCurrencyPopup(ShopProduct product) => Analytics.Send(new MissingOpened(VisitId, InteractionId, ShopParameters.Of(Caches), ProductParameters.Of(product)));

    internal void CloseNotEnoughCurrencyPopup() => Analytics.Send(new MissingClosed(VisitId, InteractionId, ShopParameters.Of(Caches)));

    internal void OfferShow(string location, ShopProduct product)
    {
        // Goes out for every kind of product, before the check for dynamic offers.
        Analytics.Send(new OfferShown(
            location, Caches.PlayerCache.PublicId, product.ProductId, product.Value, ShopReportTexts.GetName(product), ShopReportTexts.GetCost(product),
            ShopReportTexts.GetKind(product), product.Rewards.DescribeForAnalytics(), product.BuyInfo?.Type, product.Sku));
        if (!product.IsDynamicOffer)
            return;

        // Relies on a dynamic offer having its Offer set; a product that breaks this rule would
        // throw here.
        var offer = product.Offer!.DataOffer;
        // The metadata goes through its JSON text into a Struct, and an empty Struct stands for
        // none. A missing SKU becomes an empty string, since protobuf string fields do not accept
        // null. The recommendation ID is repeated in OfferPurchased, which lets a purchase be
        // matched with the display.
        Analytics.Send(new OfferDisplayed
        {
            PlayerId = Caches.PlayerCache.PublicId,
            OfferId = product.ProductId,
            OfferSku = product.Sku ?? "",
            Location = location,
            Metadata = offer.DynamicOfferMetadata == null ? new Struct() : JsonParserUtils.NewParser().Parse<Struct>(offer.DynamicOfferMetadata.ToString()),
            RecommendationId = offer.DynamicOfferRecommendationID,
        });
    }

    /// <summary>The subscriber's discount on the price, from 0 to 1.</summary>
    private float GetDiscount(ShopProduct product, long now) =>
        product.IsSingleChest && ChestDiscountRules.IsDiscounted(Caches.Account, product.Rewards[0].Type, now) ? Caches.Account.Config.Source.ConfigStore?.Subscription?.ChestDiscount ?? 0 : 0;

    /// <summary>
    /// Gathers what the opportunity, attempt, start, success and failure events have in common, so
    /// a change here affects all five. An empty segmentation ID is sent as null.
    /// </summary>
    private PurchaseParameters Describe(string location, ShopProduct product) => new(
        VisitId, InteractionId, location, Caches.PlayerCache.PublicId, product.Sku, product.SegmentationId is { Length: > 0 } segment ? segment : null, product.GetOfferTemplateId(),
        product.ProductId, product.Value, ShopReportTexts.GetCost(product), ShopReportTexts.GetKind(product), product.Rewards.DescribeForAnalytics(), product.BuyInfo?.Type);

    /// <summary>
    /// Updates the running totals of real-money purchases. Buy calls it once for each IAP, before
    /// it sends the purchase events.
    /// </summary>
    private void CountPayment(ShopProduct product)
    {
        var counters = Analytics.Counters;
        counters.IncrementCounter("NumberOfPurchases");
        counters.SetDate("LastIapDate", AppDateTime.UtcNow);
        // Adds the price in whole units: a price of 499 hundredths raises the total by 4.99.
        counters.IncrementFloatValue("CumulativeSpend", ShopReportTexts.GetCost(product));
    }

    /// <summary>
    /// Shared by PurchaseSuccess and Buy, each of which passes the transaction ID that it was
    /// given.
    /// </summary>
    private void TellBought(ShopProduct product, string transactionId)
    {
        if (product.IsDynamicOffer)
        {
            Analytics.Send(new OfferPurchased
            {
                PlayerId = Caches.PlayerCache.PublicId,
                OfferId = product.ProductId,
                OfferSku = product.Sku ?? "",
                TransactionId = transactionId,
                RecommendationId = product.Offer!.DataOffer.DynamicOfferRecommendationID,
            });
        }
    }

    /// <summary>
    /// The event's name is in the attribute, so the record can have a shorter name of its own.
    /// </summary>
    [AnalyticsEvent("PurchaseOpportunity")] private sealed record Opportunity(PurchaseParameters Purchase, string? AdditionalProductNames);
    [AnalyticsEvent("PurchaseAttempt")] private sealed record Attempt(PurchaseParameters Purchase);
    [AnalyticsEvent("PurchaseStarted")] private sealed record Started(PurchaseParameters Purchase);
    [AnalyticsEvent("PurchaseSuccess")] private sealed record Succeeded(PurchaseParameters Purchase, string TransactionId);
    [AnalyticsEvent("PurchaseFailed")] private sealed record Failed(PurchaseParameters Purchase, string Error);

    [AnalyticsEvent("EnterShopTab")] private sealed record Entered(string ShopInteractionId, ShopParameters Shop);
    [AnalyticsEvent("ExitShopTab")] private sealed record Left(string ShopInteractionId, ShopParameters Shop);
    [AnalyticsEvent("OpenBuyConfirmationPopup")] private sealed record ConfirmationOpened(string ShopInteractionId, string InteractionId, ShopParameters Shop, ProductParameters Product);
    [AnalyticsEvent("CloseBuyConfirmationPopup")] private sealed record ConfirmationClosed(string ShopInteractionId, string InteractionId, ShopParameters Shop);
    [AnalyticsEvent("OpenNotEnoughCurrencyPopup")] private sealed record MissingOpened(string ShopInteractionId, string InteractionId, ShopParameters Shop, ProductParameters Product);
    [AnalyticsEvent("CloseNotEnoughCurrencyPopup")] private sealed record MissingClosed(string ShopInteractionId, string InteractionId, ShopParameters Shop);

    [AnalyticsEvent("ShopOfferClicked")]
    private sealed record Clicked(string InteractionId, string ShopInteractionId, float Discount, bool? PlayerCanBuy, ShopParameters Shop, ProductParameters Product);

    [AnalyticsEvent("AttemptBuyAction")]
    private sealed record BuyAttempt(string ShopInteractionId, string InteractionId, string Location, ShopParameters Shop, ProductParameters Product);

    /// <summary>
    /// The property target puts AnalyticsKey on the generated property; without it the attribute
    /// would go to the constructor's parameter. The keys tell these balances apart from the deltas.
    /// </summary>
    [AnalyticsEvent("BuyAction")]
    private sealed record Bought(
        string ShopInteractionId, string InteractionId, string Location, float Discount, string TransactionId, StatusParameters Status, int GemDelta, int GoldDelta,
        [property: AnalyticsKey("HardBalanceAfter")] int Gems, [property: AnalyticsKey("SoftBalanceAfter")] int Gold, float LeagueMultiplier, ProductParameters Product);

    [AnalyticsEvent("OfferBuy")]
    private sealed record OfferBought(
        string PlayerId, string? Sku, string TransactionId, string OfferUniqueId, float OfferValue, string ProductName, float Cost, string Kind, string Rewards, string? Currency);

    [AnalyticsEvent("OfferShow")]
    private sealed record OfferShown(
        string Location, string PlayerId, string OfferUniqueId, float OfferValue, string ProductName, float Cost, string Kind, string Rewards, string? Currency, string? Sku);

    [AnalyticsEvent("CurrencyVariation")] private sealed record TicketsEarned(string ShopInteractionId, string Kind, int BalanceAfter, int Delta);
    /// <summary>
    /// Shares its event name with the failure event of SpecialOfferReports, though the fields
    /// differ: this one has the visit and the product, the other the type of offer.
    /// </summary>
    [AnalyticsEvent("FailedBuyAction")] private sealed record BuyFailed(string InteractionId, string ShopInteractionId, string Code, ProductParameters Product);
    [AnalyticsEvent("BoughtStarterPack")] private sealed record BoughtStarterPack;
}

/// <summary>The events of a popup that sells a product outside of the shop.</summary>
/// <param name="Failed">Creates the event for a failure, with its reason.</param>
internal sealed record PopupSale(Func<ProductParameters, object> Bought, Func<string, object> Failed);
