/*
 * Reports the life of an offer popup: shown, tried, then sold, failed or declined. Each step sends
 * an event of its own, and Show and Try also pass the product to ShopReports, so that popup offers
 * appear among the general shop events. Sell sends nothing itself but returns factories, which
 * ShopReports calls when the purchase ends. The popup starts a new interaction before it calls
 * Show, and that gives these events their common ID.
 */
using Game.Metagame;
using Game.Metagame.Characters;
using Game.Metagame.Players;
using Game.Platform.Reporting;

namespace Game.Screens.Shop;

/// <summary>Tells analytics what players do with offers that open by themselves.</summary>
internal sealed partial class SpecialOfferReports
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial ShopReports Shop { get; }

    public void Show(SpecialOffer offer)
    {
        var seen = new OfferParameters(Analytics.InteractionId, offer.SetupType, InventoryReportTexts.Describe(Caches.InventoryCache.GetUnlockedCharacters()), new WalletParameters(Caches));
        // The cast in the first arm gives the switch a common type, as the records share no other
        // base than object. Unique opportunities and contextual offers both fall to the last arm.
        var (record, location) = offer.Kind switch
        {
            SpecialOfferKind.Skin => ((object)new SkinOfferShown(seen), "SkinOfferPopup"),
            SpecialOfferKind.League => (new LeagueOfferShown(seen), "LeagueOfferPopup"),
            SpecialOfferKind.Scheduled => (new ScheduledOfferShown(seen), "ScheduledOfferPopup"),
            SpecialOfferKind.Dynamic => (new DynamicOfferShown(seen), "dynamic_offer_popup"),
            SpecialOfferKind.SpecialAccess => (new SpecialAccessOfferShown(seen), "SpecialAccessPopup"),
            _ => (new UniqueOfferShown(seen), "ctx_dynamic_offer_popup"),
        };
        Analytics.Send(record);
        Shop.OfferShow(location, offer.Product);
        // Uses one location for every kind of offer, unlike the line above.
        Shop.PurchaseOpportunity("specialOfferPopup", offer.Product);
    }

    public void Try(SpecialOffer offer)
    {
        Analytics.Send(new Tried(Analytics.InteractionId, offer.SetupType));
        // The location here depends on the kind, such as "skin_offer" for a skin.
        Shop.PurchaseAttempt(offer.Location, offer.Product);
    }

    /// <summary>
    /// The interaction ID is read when a factory runs, not when Sell is called, so it is the one
    /// current at the end of the purchase.
    /// </summary>
    public PopupSale Sell(SpecialOffer offer) =>
        new(product => new Bought(1, Analytics.InteractionId, product), code => new Failed(code, Analytics.InteractionId, offer.SetupType));

    /// <summary>
    /// The popup calls this when the player leaves an unpaid offer. An offer that closes because
    /// its time is up is not reported as declined.
    /// </summary>
    public void Decline(SpecialOffer offer) => Analytics.Send(new Declined(Analytics.InteractionId, offer.SetupType));

    [AnalyticsParameters] private sealed record OfferParameters(string InteractionId, string OfferType, string CharactersOwned, WalletParameters Wallet);

    [AnalyticsEvent("ShowSkinOfferPopup")] private sealed record SkinOfferShown(OfferParameters Offer);
    [AnalyticsEvent("ShowLeagueOfferPopup")] private sealed record LeagueOfferShown(OfferParameters Offer);
    [AnalyticsEvent("ShowScheduledOfferPopup")] private sealed record ScheduledOfferShown(OfferParameters Offer);
    [AnalyticsEvent("ShowDynamicOfferPopup")] private sealed record DynamicOfferShown(OfferParameters Offer);
    [AnalyticsEvent("ShowSpecialAccessOfferPopup")] private sealed record SpecialAccessOfferShown(OfferParameters Offer);
    [AnalyticsEvent("ShowUniqueOfferPopup")] private sealed record UniqueOfferShown(OfferParameters Offer);
    [AnalyticsEvent("TryPurchaseFromOfferPopup")] private sealed record Tried(string InteractionId, string OfferType);
    [AnalyticsEvent("BuyFromPopupAction")] private sealed record Bought(int Value, string InteractionId, ProductParameters Product);
    [AnalyticsEvent("FailedBuyAction")] private sealed record Failed(string Code, string InteractionId, string OfferType);
    [AnalyticsEvent("DeclineOfferPopup")] private sealed record Declined(string InteractionId, string OfferType);
}
