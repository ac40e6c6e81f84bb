using Game.Account.Routes;
using Game.Account.Shop;
using Game.Platform.Web;
using Protos;

namespace Game.Metagame.Shop;

/// <summary>Asks the server for an offer that suits what the player is doing.</summary>
public sealed partial class MetagameContextualOfferClient
{
    private const string DynamicOffer = "dynamic-offer";

    [Dependency] private static partial IOffers Offers { get; }

    /// <param name="suffix">What the offer is about, such as the selected character.</param>
    /// <param name="payload">What the action wants to offer, as JSON.</param>
    /// <returns>An empty bundle when there is no such offer.</returns>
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
