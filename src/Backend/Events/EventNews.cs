using Backend.Hosting;
using Backend.Shop;
using Backend.Storage;
using Game.Account.Events;
using Game.Account.Shop;
using Protos;

namespace Backend.Events;

/// <summary>Starts live events for players who are online, also during a match, and
/// tells their clients. Shop offers for the event currency are sent along.</summary>
internal sealed class EventNews(World world)
{
    /// <summary>Brings the player's events up to date.</summary>
    /// <returns>True if an event has begun.</returns>
    public bool Refresh(Visit visit)
    {
        var last = FindCurrency();
        var hasBegun = new EventMaker(visit).Refresh();

        // All players get the next currency at the same midnight at which their daily deals end. The news of the next deals, which reach one player after the
        // other, contain the offers for the currency. Clients that have asked for the next deals a moment earlier have them without these offers.
        if (FindCurrency() != last && !(visit.Account.Offers.Data.OfferBundles.TryGetValue(OfferBundles.Daily, out var daily) && (long)daily.Expiration <= visit.Now))
            visit.Shared<OfferNews>().Send(visit);

        Await(visit);
        return hasBegun;

        SeasonalCurrency? FindCurrency() => visit.Account.Events.Data.SeasonalCurrencies.LastOrDefault();
    }

    /// <summary>Schedules the next refresh for the time when the next event begins.</summary>
    public void Await(Visit visit)
    {
        var playerId = visit.Player.Id;
        if (new EventMaker(visit).NextBeginning is not { } next)
            return;

        world.Later(next - visit.Now, Begin, $"next event: {playerId}", isForAll: true);

        void Begin(Transaction transaction)
        {
            if (transaction.Find(playerId) is { IsOnline: true } player && new Visit(transaction, player) is var later && Refresh(later))
                later.Send(IEvents.Received, later.Account.Events.Data);
        }
    }
}
