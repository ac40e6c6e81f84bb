/*
 * Checks the energy that matches of a special event cost: how it is granted at the start, comes
 * back with time, is spent, is won and passes to the next event. The constructor puts the event
 * "winter" into a new account, and Run replaces it where a test needs another. Time is an argument
 * of each rule, so hours pass without waiting. A new event or elapsed time changes the amount once
 * Refill is called.
 */
using Game.Account.Configuration;
using Game.Account.Events;
using Game.Account.Shop;
using Protos;

namespace Game.Account.Tests.Events;

public sealed class EventEnergyTests
{
    private const int Hour = 3600;
    private const long Now = 1_000_000;

    private readonly PlayerAccount _account = new(new MetagameConfigCollection(new ConfigGameInfo(), now: 0));

    public EventEnergyTests() => Run("winter");

    /// <summary>
    /// Looked up at each use, so a test sees the object that the account holds at that moment.
    /// </summary>
    private EventEnergy Energy => _account.Player.Data.EventEnergy;

    [Fact]
    public void Energy_comes_back_portion_by_portion_up_to_a_limit()
    {
        // The first refill of an event grants its starting amount of 10. That is also the limit,
        // so no further refill is planned.
        EventEnergyRules.Refill(_account, Now);
        Assert.Equal((10u, null), (Energy.Amount, EventEnergyRules.GetNextRefill(_account)));

        // Two payments of 3 leave 4. The wait of two hours starts when energy first falls below
        // the limit, and the second payment an hour later does not restart it.
        EventEnergyRules.Spend(_account, Now);
        EventEnergyRules.Spend(_account, Now + Hour);
        Assert.Equal((4u, Now + 2 * Hour), (Energy.Amount, EventEnergyRules.GetNextRefill(_account)));

        Assert.False(EventEnergyRules.IsRefillDue(_account, Now + 2 * Hour - 1));
        // Portions of 2 fell due after two and four hours, which makes 4 + 4 = 8. The next one
        // stays at six hours sharp: the 5 seconds do not shift the rhythm.
        EventEnergyRules.Refill(_account, Now + 4 * Hour + 5);
        Assert.Equal((8u, Now + 6 * Hour), (Energy.Amount, EventEnergyRules.GetNextRefill(_account)));

        EventEnergyRules.Refill(_account, Now + 50 * Hour);
        Assert.Equal((10u, null), (Energy.Amount, EventEnergyRules.GetNextRefill(_account)));
    }

    [Fact]
    public void Who_lacks_energy_pays_nothing_and_what_is_won_may_exceed_the_limit()
    {
        EventEnergyRules.Refill(_account, Now);
        // One less than a match costs.
        Energy.Amount = 2;
        EventEnergyRules.Spend(_account, Now);
        Assert.Equal((2u, false), (Energy.Amount, EventEnergyRules.HasEnough(_account, Now)));

        EventEnergyRules.Earn(_account, 20, Now);
        Assert.Equal((22u, null), (Energy.Amount, EventEnergyRules.GetNextRefill(_account)));
    }

    [Fact]
    public void A_new_event_begins_with_energy_of_its_own()
    {
        EventEnergyRules.Refill(_account, Now);
        Energy.Amount = 1;
        Run("summer");

        // Due at once, though no two hours have passed, because the energy still belongs to
        // "winter". Its remaining 1 is not added to the new 10.
        Assert.True(EventEnergyRules.IsRefillDue(_account, Now));
        EventEnergyRules.Refill(_account, Now);

        Assert.Equal(("summer", 10u), (Energy.CurrentEvent, Energy.Amount));
    }

    [Fact]
    public void Energy_that_was_paid_for_as_an_event_ended_is_there_for_the_next_one()
    {
        EventEnergyRules.Refill(_account, Now);
        _account.Events.Data.Events.Clear();
        // No event runs now, so both gains are set aside. "summer" then begins with 10 + 30 + 5 =
        // 45, without the 10 left over from "winter".
        EventEnergyRules.Earn(_account, 30, Now);
        EventEnergyRules.Earn(_account, 5, Now);
        Run("summer");
        EventEnergyRules.Refill(_account, Now);
        Assert.Equal(("summer", 45u), (Energy.CurrentEvent, Energy.Amount));
    }

    [Fact]
    public void Nobody_is_offered_energy_for_an_event_without_further_prizes()
    {
        var energy = new Reward { Category = RewardCategory.Energy, Type = "energy", Amount = 10 };
        var special = EventRules.FindSpecial(_account, Now)!;
        // The only milestone is at 50 points, so a score of 49 leaves a prize to win and 50 leaves
        // none.
        special.MilestonesRewards.Add(50, new RewardList());
        special.Score = 49;
        Assert.True(OfferRules.IsOfUse(_account, energy, Now));
        special.Score = 50;
        Assert.False(OfferRules.IsOfUse(_account, energy, Now));

        // After the event, energy is kept for the next one.
        Assert.True(OfferRules.IsOfUse(_account, energy, (long)special.EndsAt));
    }

    private void Run(string id)
    {
        _account.Events.Data.Events.Clear();
        _account.Events.Data.Events.Add(new Event
        {
            Id = id,
            Type = "event_single",
            EndsAt = (ulong)Now + 1000 * Hour,
            EventEnergy = new EventEnergyConfig { EventStartRefillAmount = 10, AutoRefillLimit = 10, AmountToRefill = 2, HoursToRefill = 2, EnergyCost = 3 },
        });
    }
}
