/*
 * Answers a client's offer requests: Sale handles purchases, OfferNews refreshes and sends the
 * assigned offers, and OfferMaker builds offers on demand. Requests for an unknown kind or
 * character get an empty bundle, not an error. Offers live in the visit's account, so a bundle
 * made by one call can be bought in a later one.
 */
using System.Globalization;
using Backend.Hosting;
using Game.Account.Shop;
using Protos;

namespace Backend.Shop;

/// <inheritdoc cref="IOffers"/>
internal sealed class OfferHandler(Visit visit) : IOffers, IArrival
{
    private const string OffersForMissingGems = "roog";
    private const string OfferOfCharacter = "_pop_offer";

    /// <remarks>Sent after a reconnect, when the client may still show purchases that were refused. A newly started client asks by itself.</remarks>
    public void Await()
    {
        if (visit.Account.Offers.Data.OfferBundles.Count > 0)
            visit.Shared<OfferNews>().Send(visit);
    }

    /// <summary>
    /// Looks the offer up as of ten seconds ago, so a request sent just before expiry still finds
    /// it. Sale.Make answers null with NotFound.
    /// </summary>
    public async Task<PurchaseAnswer> PurchaseOffer(PurchaseOfferArgs args) => Sale.Make(visit, OfferRules.Find(visit.Account, args.OfferId, visit.Now - OfferNews.SecondsOnTheWay));

    public async Task<DefaultAnswer> GetOfferBundle(DefaultArgs args)
    {
        visit.Shared<OfferNews>().Send(visit);
        return new DefaultAnswer();
    }

    public async Task<DataOfferBundle> GetPublicOfferBundles(PublicOfferArgs args)
    {
        // Signs, spaces, overflow or other unreadable text count as 0, which offers packs from the
        // smallest up.
        if (args.Name == OffersForMissingGems)
            return new OfferMaker(visit).MakeForMissingGems(int.TryParse(args.Param, NumberStyles.None, CultureInfo.InvariantCulture, out var missing) ? missing : 0);

        return args.Name.EndsWith(OfferOfCharacter, StringComparison.Ordinal) ? MakeAbout(OfferOfCharacter, args.Name[..^OfferOfCharacter.Length], OfferBundles.Public) : new DataOfferBundle();
    }

    /// <remarks>Prices and rewards in the request are ignored, since a modified client could send any.</remarks>
    public async Task<DataOfferBundle> GetContextualOffer(GetContextualOfferArgs args) => MakeAbout(args.Type, args.Suffix, OfferBundles.Contextual);

    /// <inheritdoc cref="GetContextualOffer"/>
    public async Task<DataOfferBundle> GetLiveopsOffer(GetLiveopsOfferArgs args) =>
        OfferRules.FindKeyOfLiveOpsOffer(args.Type, "") != null ? new OfferMaker(visit).MakeOnDemand(args.Type, "", offerId => OfferRules.FindKeyOfLiveOpsOffer(args.Type, offerId)!) : new DataOfferBundle();

    /// <summary>
    /// An empty charId skips the character check. The constant key makes a new offer replace the
    /// one stored there.
    /// </summary>
    private DataOfferBundle MakeAbout(string kind, string charId, string key) =>
        charId.Length == 0 || visit.Account.Config.CharacterConfig.CharExists(charId, visit.Now) ? new OfferMaker(visit).MakeOnDemand(kind, charId, _ => key) : new DataOfferBundle();
}
