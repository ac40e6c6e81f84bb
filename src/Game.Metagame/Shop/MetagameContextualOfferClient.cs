using Game.Account.Routes;
using Game.Account.Shop;
using Game.Platform.Web;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>Requests offers that match the player's present action.</summary>
public sealed partial class MetagameContextualOfferClient
{
    private const string DynamicOffer = "dynamic-offer";

    [Dependency] private static partial IOffers Offers { get; }

    /// <param name="suffix">The subject of the offer, such as the selected character.</param>
    /// <param name="payload">The offer of the live-ops action, as JSON.</param>
    /// <returns>An empty bundle if there is no matching offer.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public Task<DataOfferBundle> GetContextualOffer(string actionType, string suffix, string payload)
    {
        var args = new GetContextualOfferArgs { Type = actionType, Suffix = suffix };
        var parser = JsonParserUtils.NewParser();
        if (actionType == DynamicOffer)
            args.DataDynamicOffer = parser.Parse<DataDynamicOfferBundle>(payload);
        else
            args.DataOffer = parser.Parse<DataOfferBundle>(payload);

        return Offers.GetContextualOffer(args);
    }
}
