/*
 * Turns a live-ops action into a request for offers, reports each offer to analytics and passes
 * the bundle to the shop cache. The work is queued in OfferRequests as an async function, so
 * ExecuteLiveOpsAction does not await the answer.
 */
using Game.Metagame.Events;
using Game.Metagame.Shop;
using Game.Platform.Reporting;
using Protos;

namespace Game.Screens.RemoteActions;

/// <summary>Requests an offer that is added to the shop.</summary>
public sealed partial class MetagameLiveOpsOfferRemoteExecutor : IRemoteActionExecutor
{
    [Dependency] private partial MetagameLiveOpsClient Offers { get; }
    [Dependency] private partial MetagameShopCache Shop { get; }
    [Dependency] private partial OfferRequests Requests { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    /// <summary>
    /// Also accepts the "ctx_" types of MetagameContextualOfferRemoteExecutor, which LiveOpsRules
    /// lists ahead of this one.
    /// </summary>
    public bool CanExecuteAction(string actionType) => actionType.Length > 0;

    public void ExecuteLiveOpsAction(string actionType, string payload, int actionId) => Requests.Add(async () =>
    {
        var bundle = await Offers.GetLiveOpsOffer(actionType, payload, actionId);
        // An offer without a product is still reported, with the defaults of an empty Product, and
        // one without purchase details gets an empty Sku.
        foreach (var product in bundle.Offers.Select(static offer => offer.Product ?? new Product()))
            Analytics.Send(new OfferCreated(product.Id, product.BuyInfo?.Info ?? "", $"{product.Rewards}"));

        Shop.OnNewLiveOpsOffer(bundle, actionType);
    });

    /// <param name="Content">The rewards, as JSON.</param>
    [AnalyticsEvent("OfferCreated")]
    private sealed record OfferCreated(string OfferId, string Sku, string Content);
}
