using Game.Account.Routes;
using Protos;

namespace Game.Account.Shop;

/// <summary>Makes players offers of their own, and sells them.</summary>
[Routes("metagame.offerHandler")]
public interface IOffers
{
    /// <summary>All offers that the server makes by itself; whatever is not among them has ended.</summary>
    static readonly Push<DataOfferBundles> Received = new("metagame.offer.offerBundlesReceived");

    /// <inheritdoc cref="IShop.Purchase"/>
    [Panics, TellsWhenCancelled] Task<PurchaseAnswer> PurchaseOffer(PurchaseOfferArgs args);

    /// <summary>Asks for the offers, which arrive as a push.</summary>
    [Refreshes] Task<DefaultAnswer> GetOfferBundle(DefaultArgs args);

    /// <summary>Asks for offers that have a name of their own, as those for who lacks gems.</summary>
    Task<DataOfferBundle> GetPublicOfferBundles(PublicOfferArgs args);

    /// <summary>Asks for an offer that suits what the player is doing.</summary>
    Task<DataOfferBundle> GetContextualOffer(GetContextualOfferArgs args);

    /// <inheritdoc cref="GetContextualOffer"/>
    Task<DataOfferBundle> GetLiveopsOffer(GetLiveopsOfferArgs args);
}
