using Game.Account.Events;
using Game.Account.Routes;
using Game.Account.Shop;
using Protos;

namespace Game.Metagame.Events;

/// <summary>Loads promotions, and offers from live-ops actions.</summary>
public sealed partial class MetagameLiveOpsClient
{
    [Dependency] private static partial ILiveops Liveops { get; }
    [Dependency] private static partial IOffers Offers { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<LiveopsPromos> GetLiveOpsPromos()
    {
        var promos = (await Liveops.GetLiveopsPromos()).LiveopsPromos ?? new LiveopsPromos();
        Caches.ScheduledDiscountCache.UpdateCache(promos);
        return promos;
    }

    /// <returns>The offer; an empty bundle if there is none.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<DataOfferBundle> GetLiveOpsOffer(string offerType, string payload, long actionId) => Offers.GetLiveopsOffer(new GetLiveopsOfferArgs { Type = offerType, Payload = payload, ActionId = actionId });
}
