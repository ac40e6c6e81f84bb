using System.Globalization;
using Backend.Hosting;
using Game.Account;
using Game.Account.Events;
using Game.Account.Shop;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.Events;

/// <summary>Starts and ends a player's live events by the plan.</summary>
internal sealed class EventMaker(Visit visit)
{
    private const uint HoursPerDay = 24;

    private readonly EventScores _scores = new(visit.Database);

    /// <summary>Unix time at which the player's next event begins; null if live events are not open to the player.</summary>
    public long? NextBeginning => visit.GetPlan<EventPlan>() is { } plan && EventRules.IsOpen(Account)
        ? plan.Events.Select(planned => Occurrence.FindNext(visit.Now, planned.Hours, planned.PauseHours)).Append(Occurrence.FindNext(visit.Now, plan.CurrencyDays * HoursPerDay)).Min()
        : null;

    private PlayerAccount Account => visit.Account;

    /// <returns>True if an event has begun.</returns>
    public bool Refresh()
    {
        SetBack();
        foreach (var evt in Account.Events.Data.Events.Where(evt => (long)evt.EndsAt <= visit.Now).ToArray())
        {
            Place(evt);

            // A match that began before the end of the special event can still bring points. Unclaimed rewards are dropped together with the event's
            // scores, so that accounts do not grow for ever.
            var isComplete = !evt.IsSpecial || (long)evt.EndsAt + PromotionRules.SecondsOfMatch <= visit.Now;
            if ((isComplete && !evt.AllPendingRewards().Any()) || EventScores.IsForgotten(evt, visit.Now))
                EventRules.Remove(Account, evt.Id);
        }

        if (visit.GetPlan<EventPlan>() is not { } plan || !EventRules.IsOpen(Account))
            return false;

        var hasBegun = RenewCurrency(plan);
        foreach (var planned in plan.Events)
            hasBegun |= Begin(planned);

        return hasBegun;
    }

    /// <summary>Sets the player's final rank in an event that has ended.</summary>
    public void Place(Event evt)
    {
        if (!evt.IsPlaceDue(visit.Now) || EventScores.IsForgotten(evt, visit.Now))
            return;

        evt.RankPosition = _scores.FindPlace(evt.Id, evt.Score);
        evt.Rank = new EventPlaces(_scores, evt.Id, Account.Config.LiveOpsEventsConfig.RankStep).GetGroup(evt.RankPosition);
        Account.Events.Touch();
    }

    /// <summary>The variant of an event that runs in a period.</summary>
    internal static Event Choose(PlannedEvent planned, Occurrence turn) => planned.Variants[(int)(long.Parse(turn.Id, CultureInfo.InvariantCulture) % planned.Variants.Count)];

    /// <summary>Ends events that began while the clock was wrongly set far ahead. They would otherwise run until that time.</summary>
    private void SetBack()
    {
        foreach (var evt in Account.Events.Data.Events.Where(evt => evt.Duration > 0 && (long)evt.EndsAt - visit.Now > 2 * (long)evt.Duration))
        {
            evt.EndsAt = (ulong)visit.Now;
            Account.Events.Touch();
        }
    }

    private bool Begin(PlannedEvent planned)
    {
        if (planned.Variants.Count == 0 || Occurrence.At(visit.Now, planned.Hours, planned.PauseHours) is not { } turn || EventRules.Find(Account, $"{planned.Name}-{turn.Id}") != null)
            return false;

        var evt = Choose(planned, turn).Clone();
        (evt.Id, evt.Duration, evt.EndsAt) = ($"{planned.Name}-{turn.Id}", (ulong)turn.Length, (ulong)turn.End);
        Account.Events.Data.Events.Add(evt);
        Account.Events.Touch();
        return true;
    }

    private bool RenewCurrency(EventPlan plan)
    {
        var currencies = Account.Events.Data.SeasonalCurrencies;
        if (Occurrence.At(visit.Now, plan.CurrencyDays * HoursPerDay) is not { } turn || EventCurrencyRules.FindActive(Account, visit.Now) != null)
            return false;

        currencies.Clear();
        currencies.Add(new SeasonalCurrency { Name = plan.Currency, ExpireDate = new Timestamp { Seconds = turn.End } });
        Account.Events.Touch();
        return true;
    }
}
