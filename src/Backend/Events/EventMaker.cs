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

    /// <summary>When something begins next for the player; nothing does for who takes no part.</summary>
    public long? NextBeginning => visit.GetPlan<EventPlan>() is { } plan && EventRules.IsOpen(Account)
        ? plan.Events.Select(planned => Occurrence.FindNext(visit.Now, planned.Hours, planned.PauseHours)).Append(Occurrence.FindNext(visit.Now, plan.CurrencyDays * HoursPerDay)).Min()
        : null;

    private PlayerAccount Account => visit.Account;

    /// <returns>Whether something has begun.</returns>
    public bool Refresh()
    {
        CountScores();
        SetBack();
        foreach (var evt in Account.Events.Data.Events.Where(evt => (long)evt.EndsAt <= visit.Now).ToArray())
        {
            Place(evt);

            // What nobody has fetched goes with the scores, so that accounts do not grow for ever.
            if (!evt.AllPendingRewards().Any() || EventScores.IsForgotten(evt, visit.Now))
                EventRules.Remove(Account, evt.Id);
        }

        if (visit.GetPlan<EventPlan>() is not { } plan || !EventRules.IsOpen(Account))
            return false;

        var hasBegun = RenewCurrency(plan);
        foreach (var planned in plan.Events)
            hasBegun |= Begin(planned);

        return hasBegun;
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

        CountOthers(evt.Id);
        evt.RankPosition = _scores.FindPlace(evt.Id, evt.Score);
        evt.Rank = new EventPlaces(_scores, evt.Id, Account.Config.LiveOpsEventsConfig.RankStep).GetGroup(evt.RankPosition);
        Account.Events.Touch();
    }

    /// <summary>Before anybody is placed, those are counted who have won points in the menus and never left them.</summary>
    private void CountOthers(string eventId)
    {
        if (!visit.Once($"event:{eventId}"))
            return;

        foreach (var playerId in visit.Transaction.World.Sessions.PlayerIds)
        {
            if (visit.Find(playerId) is { } player && EventRules.Find(player.Account, eventId) is { } theirs)
                _scores.Update(playerId, theirs);
        }
    }

    /// <summary>Ends what began while the clock was far ahead, and would stay until then.</summary>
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

        var evt = planned.Variants[(int)(long.Parse(turn.Id, CultureInfo.InvariantCulture) % planned.Variants.Count)].Clone();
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
