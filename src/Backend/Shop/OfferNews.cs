using Backend.Hosting;
using Backend.Storage;
using Game.Account.Shop;

namespace Backend.Shop;

/// <summary>Sends players their offers, and the new ones when the daily deals expire, since clients do not ask for them then.</summary>
internal sealed class OfferNews(World world)
{
    /// <summary>Seconds after an offer's end during which it can still be bought, since the request may have been sent before.</summary>
    public const int SecondsOnTheWay = 10;

    /// <summary>Seconds over which the daily deals of all players are renewed. All at once would block other requests.</summary>
    private const int SecondsToRenewAll = 120;

    public void Send(Visit visit)
    {
        new OfferMaker(visit).Refresh();
        visit.Send(IOffers.Received, OfferRules.GetAssigned(visit.Account));
        if (!visit.Account.Offers.Data.OfferBundles.TryGetValue(OfferBundles.Daily, out var daily))
            return;

        var playerId = visit.Player.Id;
        world.Later((long)daily.Expiration + SecondsOnTheWay + visit.Random.Next(SecondsToRenewAll) - visit.Now, Renew, $"next offers: {playerId}");

        void Renew(Transaction transaction)
        {
            if (transaction.Find(playerId) is { IsOnline: true } player)
                Send(new Visit(transaction, player));
        }
    }
}
