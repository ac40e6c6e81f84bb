using System.Globalization;
using Backend.Hosting;
using Game.Account;
using Game.Account.Events;
using Google.Protobuf.WellKnownTypes;
using Protos;

namespace Backend.Events;

/// <summary>Lets live events begin and end for a player, as the plan says.</summary>
internal sealed class EventMaker(Visit visit)
{
    private const uint HoursPerDay = 24;

    private readonly EventScores _scores = new(visit.Database);

    private PlayerAccount Account => visit.Account;

    public void Refresh()
    {
        CountScores();
        foreach (var evt in Account.Events.Data.Events.Where(evt => (long)evt.EndsAt <= visit.Now).ToArray())
        {
            Place(evt);
            if (!evt.AllPendingRewards().Any())
                EventRules.Remove(Account, evt.Id);
        }

        if (visit.GetPlan<EventPlan>() is not { } plan || !EventRules.IsOpen(Account))
            return;

        RenewCurrency(plan);
        foreach (var planned in plan.Events)
            Begin(planned);
    }

    /// <summary>Tells the ranking what the player has reached.</summary>
    public void CountScores()
    {
        foreach (var evt in Account.Events.Data.Events.Where(evt => !evt.IsSpecial && !EventScores.IsForgotten(evt, visit.Now)))
            _scores.Update(visit.Player.Id, evt);
    }

    /// <summary>Says how the player is placed in an event that is over.</summary>
    public void Place(Event evt)
    {
        if (evt is not { IsSpecial: false, Score: > 0, RankPosition: 0 } || (long)evt.EndsAt > visit.Now || EventScores.IsForgotten(evt, visit.Now))
            return;

        evt.RankPosition = _scores.FindPlace(evt.Id, evt.Score);
        evt.Rank = new EventPlaces(_scores, evt.Id, Account.Config.LiveOpsEventsConfig.RankStep).GetGroup(evt.RankPosition);
        Account.Events.Touch();
    }

    private void Begin(PlannedEvent planned)
    {
        if (planned.Variants.Count == 0 || Occurrence.At(visit.Now, planned.Hours, planned.PauseHours) is not { } turn || EventRules.Find(Account, $"{planned.Name}-{turn.Id}") != null)
            return;

        var evt = planned.Variants[(int)(long.Parse(turn.Id, CultureInfo.InvariantCulture) % planned.Variants.Count)].Clone();
        (evt.Id, evt.Duration, evt.EndsAt) = ($"{planned.Name}-{turn.Id}", (ulong)turn.Length, (ulong)turn.End);
        Account.Events.Data.Events.Add(evt);
        Account.Events.Touch();
    }

    private void RenewCurrency(EventPlan plan)
    {
        var currencies = Account.Events.Data.SeasonalCurrencies;
        if (Occurrence.At(visit.Now, plan.CurrencyDays * HoursPerDay) is not { } turn || EventCurrencyRules.FindActive(Account, visit.Now) != null)
            return;

        currencies.Clear();
        currencies.Add(new SeasonalCurrency { Name = plan.Currency, ExpireDate = new Timestamp { Seconds = turn.End } });
        Account.Events.Touch();
    }
}
