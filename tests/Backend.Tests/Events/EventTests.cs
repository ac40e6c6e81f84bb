/*
 * Checks events from beginning to payout: scores from matches, ranking, milestones, claims, pushes
 * to players who are online, and the end of unclaimed prizes. Configure plans one daily event, and
 * the expected amounts follow from its numbers: a match brings 1 point, 3 points pay 50, first
 * place pays 100 and second place 10. Tests log players in, let them finish matches with Finish,
 * move the clock with Wait and then claim through IEvents. One test adds a special event of its
 * own to an account instead.
 */
using Backend.Events;
using Backend.Hosting;
using Game.Account.Connection;
using Game.Account.Events;
using Game.Account.Players;
using Game.Account.Routes;
using Game.Account.Shop;
using Game.Account.TrophyRoad;
using Protos;

namespace Backend.Tests.Events;

public sealed class EventTests : ServerTest
{
    private const int Hour = 60 * 60;

    public EventTests() => Config.ConfigEvents = new ConfigEvents { RankTier = 5 };

    [Fact]
    public async Task Whoever_did_best_gets_the_first_prize_when_an_event_is_over()
    {
        var (ann, bob, eve) = (await Login(), await Login(), await Login());
        var evt = Assert.Single(ann.Welcome.DataEvents.Events);
        // The clock starts halfway through the event of 24 hours, so waiting 12 hours leads
        // exactly to its end.
        Assert.Equal((12 * Hour, 24 * Hour), ((long)evt.EndsAt - Now, (int)evt.Duration));
        for (var i = 0; i < 3; i++)
            await Finish(ann, new PlayerExitArgs());

        await Finish(bob, new PlayerExitArgs());
        var results = (await IEvents.Over(bob).GetEventResults(Name(evt))).Result;
        // Ann has 3 points and Bob 1. Eve has none and is not ranked, so Bob is second of two,
        // which makes 100 percent.
        Assert.Equal([(3u, 1u, 1), (1u, 2u, 2)], results.RankTopPlayers.Select(static player => (player.Score, player.Rank, player.RankGroup)));
        Assert.Equal((2, 100), (results.PlayerRank, results.PlayerRankPercentage));
        Assert.Equal([3, 1], results.GroupsMinScore);
        // While the event runs, its place prizes are open, and a claim of everything is refused.
        await Refuses(() => IEvents.Over(ann).ClaimAllPendingRewards(Name(evt)));

        Wait(12 * Hour);
        // Ann gets 50 for the milestone at 3 points and 100 for first place. Bob's single point
        // reaches no milestone, so he gets only the 10 for second place.
        Assert.Equal([50u, 100u], (await IEvents.Over(ann).ClaimAllPendingRewards(Name(evt))).Rewards.Select(static reward => reward.Amount));
        await Refuses(() => IEvents.Over(ann).ClaimAllPendingRewards(Name(evt)));
        Assert.Equal([10u], (await IEvents.Over(bob).ClaimAllPendingRewards(Name(evt))).Rewards.Select(static reward => reward.Amount));

        // A player without points gets the next event at once.
        Assert.NotEqual(evt.Id, Assert.Single((await IEvents.Over(eve).GetEvents(new DefaultArgs())).Events).Id);
    }

    /// <summary>Players who are online get events by push.</summary>
    [Fact]
    public async Task An_event_begins_in_time_although_the_machines_clock_was_ahead()
    {
        const int Ahead = 10 * 24 * Hour;
        var ann = await Login();
        Wait(Ahead);
        await Patience.Until(async () => (await ann.Hear(IEvents.Received)).Count > 0);
        // Ann now holds an event that ends more than ten days ahead of the corrected clock, and is
        // told that her data is outdated.
        Wait(-Ahead);
        await Patience.Until(async () => (await ann.Hear(ILogin.Outdated)).Count > 0);
        // Counted only after the clock was set back, so that events pushed while it was ahead do
        // not satisfy the last wait. The 24 hours reach the next daily beginning, but not the end
        // of the event from the future.
        var before = (await ann.Hear(IEvents.Received)).Count;
        Wait(24 * Hour);
        await Patience.Until(async () => (await ann.Hear(IEvents.Received)).Count > before);
    }

    [Fact]
    public async Task Points_from_outside_of_matches_count_against_others_at_once()
    {
        var (ann, bob) = (await Login(), await Login());
        var evt = Assert.Single(bob.Welcome.DataEvents.Events);
        await Finish(bob, new PlayerExitArgs());
        // Ann gets 2 points without a match, and Bob with his 1 must fall to second place at once.
        // Her 2 points stay below the milestone, so she later gets 100 and no 50.
        await ann.Change(static account =>
        {
            account.Events.Data.Events[0].Score = 2;
            account.Events.Touch();
        });
        Assert.Equal(2, (await IEvents.Over(bob).GetEventResults(Name(evt))).Result.PlayerRank);
        Wait(12 * Hour);
        Assert.Equal([10u], (await IEvents.Over(bob).ClaimAllPendingRewards(Name(evt))).Rewards.Select(static reward => reward.Amount));
        Assert.Equal([100u], (await IEvents.Over(ann).ClaimAllPendingRewards(Name(evt))).Rewards.Select(static reward => reward.Amount));
    }

    [Fact]
    public async Task A_deleted_account_leaves_no_gap_in_the_ranking()
    {
        var (ann, bob, eve) = (await Login(), await Login(), await Login());
        var evt = Assert.Single(bob.Welcome.DataEvents.Events);
        // Ann and Eve have 2 points each and Bob has 1, so he is third of three.
        foreach (var player in new[] { ann, ann, eve, eve, bob })
            await Finish(player, new PlayerExitArgs());

        Assert.Equal((3, 100), await Look());
        await IAccounts.Over(ann).ErasePlayerAccount();
        // Without Ann, Bob is second of two, still 100 percent.
        Assert.Equal((2, 100), await Look());
        await Finish(bob, new PlayerExitArgs());
        // Bob now has 2 points like Eve. Equal scores share a place, so he is first of two, which
        // makes 50 percent.
        Assert.Equal((1, 50), await Look());

        // The pattern only gives the awaited result a name within one expression. It matches every
        // value, so the default is never used.
        async Task<(int, int)> Look() => (await IEvents.Over(bob).GetEventResults(Name(evt))).Result is var results ? (results.PlayerRank, results.PlayerRankPercentage) : default;
    }

    [Fact]
    public async Task What_nobody_fetches_waits_for_sixty_days_and_goes_with_the_scores()
    {
        var ann = await Login();
        for (var i = 0; i < 3; i++)
            await Finish(ann, new PlayerExitArgs());

        // Twelve hours lead to the end of the event and 59 days more stay within the limit. The
        // two days added below make 61, which is past it.
        Wait((12 + 59 * 24) * Hour);
        // The filter picks events that are over, since the login also brings the running one.
        var late = Assert.Single((await Login(ann.Welcome.Token)).Welcome.DataEvents.Events, evt => (long)evt.EndsAt <= Now);
        Assert.Equal([50u, 100u], late.AllPendingRewards().Select(static reward => reward.Amount));

        Wait(2 * 24 * Hour);
        Assert.DoesNotContain((await Login(ann.Welcome.Token)).Welcome.DataEvents.Events, evt => (long)evt.EndsAt <= Now);
    }

    [Fact]
    public async Task In_two_months_every_milestone_and_every_place_pays_once()
    {
        // The first player claims during an event, the second after its end, and the third once a week. All of them send each request again and again.
        var players = new[] { await Login(), await Login(), await Login() };
        // Only the gain in gold is compared with the expected prizes, so a finished match must
        // bring no gold by itself.
        var (before, expected) = (new int[3], new int[3]);
        for (var i = 0; i < players.Length; i++)
            before[i] = await players[i].Look(static account => account.Wallet.Gold);

        for (var day = 0; day < 56; day++)
        {
            // All players have different numbers of points, except 0.
            int[] points = [day % 4, 4 + day % 3, day % 2 == 0 ? 0 : 8];
            for (var i = 0; i < players.Length; i++)
            {
                for (var match = 0; match < points[i]; match++)
                    await Finish(players[i], new PlayerExitArgs());

                // A place is one more than the number of better scores. On day 3 the points are 3,
                // 4 and 8, so the players are third, second and first and expect 50, 60 and 150.
                var place = points[i] == 0 ? 0 : 1 + points.Count(other => other > points[i]);
                expected[i] += (points[i] >= 3 ? 50 : 0) + (place == 1 ? 100 : place == 2 ? 10 : 0);
            }

            // The first player takes the milestone during the event and claims everything after
            // its end too, when only the prize for the place may be left.
            await Try(players[0], static (events, id) => events.ClaimMilestoneReward(id));
            Wait(24 * Hour);
            for (var i = 0; i < players.Length; i++)
            {
                // The last day is 55, and 55 % 7 is 6, so the third player claims once more at the
                // very end and nothing stays open when the gold is compared.
                if (i < 2 || day % 7 == 6)
                    await Try(players[i], static (events, id) => events.ClaimAllPendingRewards(id));
            }
        }

        for (var i = 0; i < players.Length; i++)
            Assert.Equal(expected[i], await players[i].Look(static account => account.Wallet.Gold) - before[i]);

        static async Task Try<T>(TestPlayer player, Func<IEvents, DefaultArgs, Task<T>> claim)
        {
            var events = IEvents.Over(player);
            // Both claims start together, so that they compete for the same prize. Refusals are
            // expected and suppressed, and the wallet alone shows whether something was paid
            // twice. The cast is needed because a Task with a result does not accept
            // SuppressThrowing.
            foreach (var evt in (await events.GetEvents(new DefaultArgs())).Events)
                await ((Task)Task.WhenAll(claim(events, new DefaultArgs { Parameter = evt.Id }), claim(events, new DefaultArgs { Parameter = evt.Id }))).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    [Fact]
    public async Task The_next_event_begins_at_its_time_for_whoever_is_online_and_counts_the_match_that_he_is_in()
    {
        Config.ConfigEvents.FeatureUnlocked = "events";
        var (ann, bob) = (await Login(), await Login());
        // The feature is locked for Bob alone, so he must miss the push that Ann gets.
        await bob.Change(static account =>
        {
            account.UnlockedFeatures.Data.Features["events"] = false;
            account.UnlockedFeatures.Touch();
        });
        Wait(12 * Hour);
        await Patience.Until(async () => (await ann.Hear(IEvents.Received)).Count > 0);
        var news = Assert.Single(await ann.Hear(IEvents.Received)).Events[^1];
        // A full 24 hours remain, so the new event began exactly when the old one ended.
        Assert.Equal(24 * Hour, (long)news.EndsAt - Now);
        await Finish(ann, new PlayerExitArgs());
        Assert.Equal(1, await ann.Look(account => EventRules.Find(account, news.Id)!.Score));

        Assert.Empty(await bob.Hear(IEvents.Received));
        // Unlocking makes the running event available when he asks, and from the next beginning on
        // he gets the push as well.
        await bob.Change(static account => FeatureRules.Unlock(account, "events"));
        Assert.Contains(news.Id, (await IEvents.Over(bob).GetEvents(new DefaultArgs())).Events.Select(static evt => evt.Id));
        Wait(24 * Hour);
        await Patience.Until(async () => (await bob.Hear(IEvents.Received)).Count > 0);
        Assert.Single(await bob.Hear(IEvents.Received));
    }

    [Fact]
    public async Task A_match_that_began_before_the_end_of_the_special_event_still_brings_its_prizes()
    {
        var ann = await Login();
        // The event ends in 60 seconds. One match costs 2 energy, which is all that Ann gets
        // below, and brings 3 points, just enough for the milestone of 50.
        var feast = new Event { Id = "feast", Type = "event_single", EndsAt = (ulong)Now + 60, EventEnergy = new EventEnergyConfig { EnergyCost = 2 }, Tasks = { new EventTask { Type = "play_match", Points = 3 } }, MilestonesRewards = { [3] = Gold(50) } };
        await ann.Change(account =>
        {
            account.Events.Data.Events.Add(feast);
            account.Events.Touch();
            account.Player.Data.EventEnergy = new EventEnergy { Amount = 2, CurrentEvent = feast.Id };
            account.Player.Touch();
        });
        // The event has been over for 60 seconds. Asking for the events now must not drop it
        // before the match is finished.
        Wait(120);
        await IEvents.Over(ann).GetEvents(new DefaultArgs());
        await Finish(ann, new PlayerExitArgs { IsPayingEnergy = true });
        Assert.Equal([50u], (await IEvents.Over(ann).ClaimAllPendingRewards(Name(feast))).Rewards.Select(static reward => reward.Amount));
    }

    /// <summary>
    /// The tests calculate with these hours, points and amounts, so a change here alters nearly all
    /// expected values above.
    /// </summary>
    private protected override AccountServerOptions Configure(AccountServerOptions options) => options with
    {
        Plans =
        [
            new EventPlan
            {
                Events =
                {
                    new PlannedEvent
                    {
                        Name = "run",
                        Hours = 24,
                        Variants =
                        {
                            new Event
                            {
                                Type = "event_daily",
                                Tasks = { new EventTask { Type = "play_match", Points = 1 } },
                                MilestonesRewards = { [3] = Gold(50) },
                                RankRewards = { [1] = Gold(100), [2] = Gold(10) },
                            },
                        },
                    },
                },
            },
        ],
    };

    /// <summary>
    /// The currency "soft" is what the test over two months reads as Gold in the wallet.
    /// </summary>
    private static RewardList Gold(uint amount) => new() { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = amount } } };

    private static DefaultArgs Name(Event evt) => new() { Parameter = evt.Id };
}
