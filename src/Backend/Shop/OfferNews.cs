using Backend.Hosting;
using Backend.Storage;
using Game.Account.Shop;

namespace Backend.Shop;

/// <summary>Tells players of their offers, and again when the day's are over, since their programs do not ask then.</summary>
internal sealed class OfferNews(World world)
{
    /// <summary>What a player buys at the last moment arrives after it.</summary>
    public const int SecondsOnTheWay = 10;

    /// <summary>Seconds over which the day's offers are renewed. Thousands of players at once would make everybody wait.</summary>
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
