using Backend.Hosting;
using Game.Account.Shop;

namespace Backend.Shop;

/// <summary>Tells players of their offers, and again when the day's are over, since their programs do not ask then.</summary>
internal sealed class OfferNews(World world)
{
    /// <summary>What a player buys at the last moment arrives after it.</summary>
    public const int SecondsOnTheWay = 10;

    private readonly HashSet<string> _waiting = [];

    public void Send(Visit visit)
    {
        new OfferMaker(visit).Refresh();
        visit.Send(IOffers.Received, OfferRules.GetAssigned(visit.Account));
        if (!visit.Account.Offers.Data.OfferBundles.TryGetValue(OfferBundles.Daily, out var daily) || !_waiting.Add(visit.Player.Id))
            return;

        var playerId = visit.Player.Id;
        world.Later((long)daily.Expiration + SecondsOnTheWay - visit.Now, transaction =>
        {
            _waiting.Remove(playerId);
            if (transaction.Find(playerId) is { IsOnline: true } player)
                Send(new Visit(transaction, player));
        });
    }
}
