using Backend.Hosting;
using Backend.Shop;
using Backend.Storage;
using Game.Account.Events;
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
        var currencies = visit.Account.Events.Data.SeasonalCurrencies;
        var last = currencies.LastOrDefault();
        var hasBegun = new EventMaker(visit).Refresh();

        // Only offers for the currency depend on events. An event begins with each day, and would renew the deals of all players at once.
        if (currencies.LastOrDefault() != last)
            visit.Shared<OfferNews>().Send(visit);

        Await(visit);
        return hasBegun;
    }

    /// <summary>Schedules the next refresh for the time when the next event begins.</summary>
    public void Await(Visit visit)
    {
        var playerId = visit.Player.Id;
        if (new EventMaker(visit).NextBeginning is not { } next)
            return;

        world.Later(next - visit.Now, Begin, $"next event: {playerId}");

        void Begin(Transaction transaction)
        {
            if (transaction.Find(playerId) is { IsOnline: true } player && new Visit(transaction, player) is var later && Refresh(later))
                later.Send(IEvents.Received, later.Account.Events.Data);
        }
    }
}
