/*
 * Checks when the home menu tells the player about ended events, expiring tickets and events he
 * has not visited for long, and how the results popup and the milestone bar behave. Tests change
 * the account's event data in place, call Touch to announce the change, and let the runtime's
 * clock pass the time in question. Now reads that same clock, so end times are set relative to it.
 * OpenHome sets the last reminder to now, so that the menu comes up with no popup over it.
 */
using Engine.Ui;
using Game.Account.Events;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Platform.Clock;
using Game.Platform.Preferences;
using Game.Screens.Events;
using Game.Screens.Home;
using Protos;

namespace Game.Screens.Tests.Events;

public sealed class EventNoticeTests : ScreenTest
{
    public EventNoticeTests() => PlayerPreferences.DisableAllReminders();

    private Event Hunt => Account.Events.Data.Events[0];

    [Fact]
    public void An_event_that_ends_while_the_player_is_at_home_tells_him_how_it_went()
    {
        OpenHome();
        var requests = 0;
        Answer("metagame.eventHandler.getEvents", _ =>
        {
            requests++;
            return new GetEventsAnswer { Code = QuenzaCodes.Ok, Events = { Account.Events.Data.Events } };
        });
        // The event ends in five seconds and the wait of six passes that end. The home menu must
        // still be on top, because no place is known yet.
        Hunt.EndsAt = (ulong)Now + 5;
        Account.Events.Touch();
        Wait(6);
        On<MainMenuController>();

        // The server tells the player's place by itself, here one without a prize. All players would ask in the same second.
        Assert.Equal(0, requests);
        Hunt.RankPosition = 250;
        Account.Events.Touch();
        Wait(3);
        On<LiveOpsEventResultsPopupViewController>();
        See("The great hunt", "Your points: 34");

        Tap("collect");
        On<LiveEventsController>();
        See("Collect your prizes!");
    }

    [Fact]
    public void The_player_hears_of_his_place_also_if_the_event_ends_a_moment_later_for_the_server()
    {
        OpenHome();
        var end = Now + 5;
        (Hunt.EndsAt, Hunt.Score, Hunt.Progress) = ((ulong)end, 34, 34);
        // The server's copy is taken after the new end and score are set, and stays apart from the
        // account's data.
        var theirs = Account.Events.Data.Clone();
        Account.Events.Touch();
        Answer("metagame.eventHandler.getEvents", _ =>
        {
            // Until the clock has passed the end, the place is 0, which stands for none yet. A
            // client that asks in the very second of the end must therefore ask again.
            theirs.Events[0].Rank = theirs.Events[0].RankPosition = Now > end ? 2 : 0;
            return new GetEventsAnswer { Code = QuenzaCodes.Ok, Events = { theirs.Clone().Events } };
        });
        WaitFor<LiveOpsEventResultsPopupViewController>();
    }

    /// <summary>Two fingers can press the same arrow at once.</summary>
    [Fact]
    public void Nobody_turns_beyond_the_results_of_the_last_event()
    {
        Open<LiveOpsEventResultsPopupViewController>();
        foreach (var id in new[] { "next", "previous" })
        {
            var arrow = Find<Button>(id);
            // The clicks go to the button directly and without waiting in between, so they go on
            // after the last result is reached.
            for (var i = 0; i < 10; i++)
                arrow.Click();

            Wait(0.1);
            Assert.False(Shows(id));
        }
    }

    [Fact]
    public void Prizes_of_an_event_that_ended_meanwhile_are_remembered_once()
    {
        var account = Account;
        EventSamples.Furnish(account);
        EventSamples.End(Hunt);
        PlayerPreferences.LastTimeRememberedEvent = (int)Now;
        Open<MainMenuController>(account);
        On<LiveOpsEventResultsPopupViewController>();
        See("Your place: #2");
        GoBack();
        On<MainMenuController>();
        Assert.False(EndedEvents.Find().AreNews);
    }

    [Fact]
    public void Who_has_not_seen_the_events_for_long_is_led_there()
    {
        var account = Account;
        EventSamples.Furnish(account);
        // LastTimeRememberedEvent is not set to now here, in contrast to OpenHome, so the menu
        // opens with the reminder on top.
        Open<MainMenuController>(account);
        Tap("next");
        Tap("next");
        Tap("Show me!");
        On<LiveEventsController>();
        GoBack();
        On<MainMenuController>();
    }

    [Theory]
    [InlineData(100, true)]
    [InlineData(200, false)]
    public void Tickets_that_expire_soon_are_announced_even_to_players_who_get_no_other_popups(uint price, bool isAnnounced)
    {
        EventSamples.Furnish(Account);
        Account.AbTests.Data.Groups["home_calls"] = """{"FirstMatches": 1000}""";
        var tickets = Account.Events.Data.SeasonalCurrencies[0];
        tickets.ExpireDate.Seconds = Now + 3600;
        var coins = new Product { Id = "coins", Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 400 } }, BuyInfo = new BuyInfo { Type = "seasonal", Info = tickets.Name, Price = price } };
        // The two cases differ in the price alone: an offer for 100 tickets brings the warning,
        // one for 200 does not.
        OfferRules.Set(Account, OfferBundles.Event, new DataOfferBundle { Expiration = (ulong)Now + 3600, Offers = { new DataOffer { Section = "events", Type = OfferTypes.Event, Product = coins } } });
        Open<MainMenuController>(Account);
        Assert.Equal(isAnnounced, Top is LiveOpsEventsEndingPopupViewController);
    }

    [Fact]
    public void Tickets_that_expire_close_the_warning_about_them()
    {
        Open<LiveOpsEventsEndingPopupViewController>();
        See("145");
        Account.Events.Data.SeasonalCurrencies[0].ExpireDate.Seconds = Now + 3;
        Account.Events.Touch();
        Wait(6);
        Assert.IsNotType<LiveOpsEventsEndingPopupViewController>(Top);
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(150, 0.5)]
    [InlineData(300, 0.8333)]
    [InlineData(900, 1)]
    public void Each_milestone_takes_the_same_part_of_the_bar(int points, double share)
    {
        // Three milestones get a third of the bar each, whatever their distance, and their order
        // in the map doesn't matter. 150 points fill the first third and half of the second: 1/3 +
        // 1/6 = 0.5. 300 points give 2/3 + 1/6 = 0.8333, and 900 stop at 1.
        var evt = new Event { MilestonesRewards = { [400] = new(), [100] = new(), [200] = new() } };
        Assert.Equal(share, evt.GetWay(points), 0.0001);
    }

    private long Now => Runtime.Get<SafeClock>().Now();

    private void OpenHome()
    {
        var account = Account;
        EventSamples.Furnish(account);
        PlayerPreferences.LastTimeRememberedEvent = (int)Now;
        Open<MainMenuController>(account);
        On<MainMenuController>();
    }
}
