using Game.Account.Routes;
using Protos;

namespace Game.Account.Shop;

/// <summary>Reads and buys offers made to this player.</summary>
[Routes("metagame.offerHandler")]
public interface IOffers
{
    /// <summary>All offers that the server assigns by itself. Offers missing here have ended.</summary>
    static readonly Push<DataOfferBundles> Received = new("metagame.offer.offerBundlesReceived");

    /// <inheritdoc cref="IShop.Purchase"/>
    [Panics, TellsWhenCancelled] Task<PurchaseAnswer> PurchaseOffer(PurchaseOfferArgs args);

    /// <summary>Requests the assigned offers, which arrive as <see cref="Received"/>.</summary>
    [Refreshes] Task<DefaultAnswer> GetOfferBundle(DefaultArgs args);

    /// <summary>Requests offers by name, for instance those for players who lack gems.</summary>
    Task<DataOfferBundle> GetPublicOfferBundles(PublicOfferArgs args);

    /// <summary>Requests an offer that fits the player's situation.</summary>
    Task<DataOfferBundle> GetContextualOffer(GetContextualOfferArgs args);

    /// <inheritdoc cref="GetContextualOffer"/>
    Task<DataOfferBundle> GetLiveopsOffer(GetLiveopsOfferArgs args);
}
