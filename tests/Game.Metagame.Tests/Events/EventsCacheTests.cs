/*
 * Tests the client's cache of live events: when observers are told, which events are shown, how
 * opened chests turn into news, and how data from the server is merged with what the client has
 * counted itself. The tests fill the cache with UpdateCache, move the clock with Wait and then
 * read the cache. Begin is the second way in: it takes in new events and places but leaves local
 * scores and amounts alone. Event and Won build the messages, with end times relative to Now.
 */
using Game.Account.Events;
using Game.Metagame.Events;
using Protos;

namespace Game.Metagame.Tests.Events;

public sealed class EventsCacheTests : CacheTest
{
    private readonly List<string> _news = [];

    private MetagameLiveOpsEventsCache Cache => Caches.LiveOpsEventsCache;

    [Fact]
    public void Observers_hear_of_everything_that_ends_at_one_moment_together()
    {
        var data = new DataEvents { Events = { Event("a", 10), Event("b", 10), Event("c", 20) }, SeasonalCurrencies = { new SeasonalCurrency { Name = "tickets", ExpireDate = new() { Seconds = Now + 20 } } } };
        Cache.UpdateCache(data);
        // Added after the first update, so that update isn't in the list. Each entry holds the
        // reason, then what ended or expired at that moment.
        Cache.AddCacheObserverCallback(cache => _news.Add($"{cache.CacheUpdateReason} {string.Join(' ', cache.EventsThatJustEnded.Select(static evt => evt.Id).Concat(cache.CurrenciesThatJustExpired.Select(static currency => currency.Name)))}"));
        Wait(9);
        Assert.Empty(_news);

        Wait(1);
        // The clone still holds a and b, which are over by now, yet they aren't announced again:
        // the entry for this update names nothing.
        Cache.UpdateCache(data.Clone());
        Wait(10);
        // Event c and the tickets end in the same second but have different reasons, so they make
        // two entries, whereas a and b share one.
        Assert.Equal(["FinishedEvent a b", "UpdatedEvents ", "FinishedEvent c", "ExpiredCurrency tickets"], _news);
        Assert.Empty(Cache.EventsThatJustEnded);
    }

    [Fact]
    public void The_last_event_of_a_type_stands_before_the_one_that_runs_as_long_as_it_has_something_left()
    {
        Config.ConfigEvents = new ConfigEvents { NumEventsToShow = 2 };
        // Of type x, "last" takes the place of "now" because its reward is pending, and "old" is
        // passed over because it ended earlier. With two places, "third" drops out.
        Cache.UpdateCache(new DataEvents { Events = { Won("old", "x", -50, 3), Won("last", "x", -10, 9), Event("now", 10, "x", 1), Event("other", 10, "y", 2), Event("third", 10, "z", 5) } });
        Assert.Equal(["other", "last"], Cache.EventsToShow().Select(static evt => evt.Id));
        Assert.Equal("last", Cache.LastEventWithPendingReward?.Id);

        // A finished special event with unclaimed rewards gets no place of its own once the next special event runs.
        Cache.UpdateCache(new DataEvents { Events = { Won("special", "event_single", -10, 1), Event("special now", 10, "event_single", 1), Event("now", 10, "x", 2), Event("other", 10, "y", 3) } });
        // Three events come back although NumEventsToShow is still 2, so the one of type
        // event_single doesn't use up a place.
        Assert.Equal(["special", "now", "other"], Cache.EventsToShow().Select(static evt => evt.Id));
    }

    [Fact]
    public void Of_what_a_chest_brings_only_the_news_closest_to_a_reward_is_shown()
    {
        var (near, far) = (Event("near", 10), Event("far", 10));
        // One chest gives 5 points: enough for the milestone at 3, far from the one at 100.
        near.MilestonesRewards[3] = far.MilestonesRewards[100] = new RewardList();
        foreach (var evt in new[] { near, far })
            evt.Tasks.Add(new EventTask { Type = EventTaskRules.OpenChest, Arguments = { ["chest_type"] = "chest_1" }, Points = 5 });

        Cache.UpdateCache(new DataEvents { Events = { near, far } });
        // The tasks ask for chest_1, so another chest must not even mark the cache as dirty.
        EventRules.OpenChest(Account, "chest_2", Now);
        Assert.False(Cache.IsDirty);
        EventRules.OpenChest(Account, "chest_1", Now);
        Assert.Equal((5, 0, true), (Cache.GetEventAccumulatedPoints("far"), Cache.GetEventGameplayAccumulatedPoints("far"), Cache.IsDirty));
        // Without an update the default tuple is compared, so the assertion fails with readable
        // values. Consuming also discards the news about "far", hence the null below.
        Assert.Equal(("near", 3), Cache.ConsumeChestTaskUpdate() is { } update ? (update.Event.Id, update.CompletedMilestonePoints) : default);
        Assert.Null(Cache.ConsumeChestTaskUpdate());
    }

    [Fact]
    public void News_of_an_event_that_begins_undo_no_match_that_only_one_side_has_counted()
    {
        Cache.UpdateCache(new DataEvents { Events = { Event("over", 10), Event("week", 100) }, SeasonalCurrencies = { new SeasonalCurrency { Name = "tickets", Amount = 7, ExpireDate = new() { Seconds = Now + 50 } } } });
        // These 5 points are known only to the client; the copy that plays the server's answer
        // says 9.
        Cache.Events[1].Score = 5;
        Wait(10);
        var (over, week) = (Cache.Events[0].Clone(), Cache.Events[1].Clone());
        (over.RankPosition, week.Score) = (2, 9);
        Cache.Begin(new DataEvents { Events = { over, week, Event("next", 90) }, SeasonalCurrencies = { new SeasonalCurrency(Cache.Currencies[0]) { Amount = 3 } } });
        // The finished event gets its place and "next" is added, but "week" keeps 5 instead of 9.
        // In the same way the currency stays at 7, not 3.
        Assert.Equal([("over", 0, 2), ("week", 5, 0), ("next", 0, 0)], Cache.Events.Select(static evt => (evt.Id, evt.Score, evt.RankPosition)));
        Assert.Equal(7, Cache.ActiveCurrencyAmount);
    }

    /// <summary>The client's clock is up to a second behind the server's, which tells the places as soon as an event is over.</summary>
    [Fact]
    public void A_place_counts_also_if_the_event_still_runs_by_the_clients_clock()
    {
        Cache.UpdateCache(new DataEvents { Events = { Event("hunt", 1) } });
        Cache.Events[0].Score = 5;
        // The place arrives while the event has one second left. It must be kept, so that none is
        // due when the clock reaches the end.
        Cache.Begin(new DataEvents { Events = { new Event(Cache.Events[0]) { RankPosition = 2 } } });
        Wait(1);
        Assert.False(Cache.IsPlaceDue);
    }

    /// <summary>
    /// Negative secondsLeft makes an event that is already over.
    /// </summary>
    private Event Event(string id, int secondsLeft, string type = "event_daily", ulong duration = 0) => new() { Id = id, Type = type, EndsAt = (ulong)(Now + secondsLeft), Duration = duration };

    /// <summary>
    /// An event with a reward for rank 1, which the player holds and hasn't claimed.
    /// </summary>
    private Event Won(string id, string type, int secondsLeft, ulong duration)
    {
        var evt = Event(id, secondsLeft, type, duration);
        (evt.Rank, evt.RankRewards[1]) = (1, new RewardList { Rewards = { new Reward() } });
        return evt;
    }
}
