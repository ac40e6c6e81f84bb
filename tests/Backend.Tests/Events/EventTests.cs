using Backend.Events;
using Backend.Hosting;
using Game.Account.Events;
using Game.Account.Routes;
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
        Assert.Equal((12 * Hour, 24 * Hour), ((long)evt.EndsAt - Now, (int)evt.Duration));
        for (var i = 0; i < 3; i++)
            await Finish(ann, new PlayerExitArgs());

        await Finish(bob, new PlayerExitArgs());
        var results = (await IEvents.Over(bob).GetEventResults(Name(evt))).Result;
        Assert.Equal([(3u, 1u, 1), (1u, 2u, 2)], results.RankTopPlayers.Select(static player => (player.Score, player.Rank, player.RankGroup)));
        Assert.Equal((2, 100), (results.PlayerRank, results.PlayerRankPercentage));
        Assert.Equal([3, 1], results.GroupsMinScore);
        await Assert.ThrowsAsync<RequestException>(() => IEvents.Over(ann).ClaimAllPendingRewards(Name(evt)));

        Wait(12 * Hour);
        Assert.Equal([50u, 100u], (await IEvents.Over(ann).ClaimAllPendingRewards(Name(evt))).Rewards.Select(static reward => reward.Amount));
        await Assert.ThrowsAsync<RequestException>(() => IEvents.Over(ann).ClaimAllPendingRewards(Name(evt)));
        Assert.Equal([10u], (await IEvents.Over(bob).ClaimAllPendingRewards(Name(evt))).Rewards.Select(static reward => reward.Amount));

        // Who did nothing finds the next event in the place of the last.
        Assert.NotEqual(evt.Id, Assert.Single((await IEvents.Over(eve).GetEvents(new DefaultArgs())).Events).Id);
    }

    [Fact]
    public async Task Points_from_outside_of_matches_count_against_others_once_the_player_is_gone()
    {
        var (ann, bob) = (await Login(), await Login());
        var evt = Assert.Single(bob.Welcome.DataEvents.Events);
        await Finish(bob, new PlayerExitArgs());
        await ann.Change(static account =>
        {
            account.Events.Data.Events[0].Score = 2;
            account.Events.Touch();
        });
        await ann.DisposeAsync();
        await Patience.Until(async () => (await IEvents.Over(bob).GetEventResults(Name(evt))).Result.PlayerRank == 2);
        Wait(12 * Hour);
        Assert.Equal([10u], (await IEvents.Over(bob).ClaimAllPendingRewards(Name(evt))).Rewards.Select(static reward => reward.Amount));
    }

    [Fact]
    public async Task Nobody_wins_an_event_by_asking_when_the_others_are_forgotten()
    {
        var (ann, bob) = (await Login(), await Login());
        for (var i = 0; i < 4; i++)
            await Finish(ann, new PlayerExitArgs());

        for (var i = 0; i < 3; i++)
            await Finish(bob, new PlayerExitArgs());

        Wait(70 * 24 * Hour);
        var late = Assert.Single((await Login(bob.Welcome.Token)).Welcome.DataEvents.Events, evt => (long)evt.EndsAt <= Now);
        Assert.Equal((0, 0), (late.RankPosition, late.Rank));
        Assert.Equal([50u], late.AllPendingRewards().Select(static reward => reward.Amount));
    }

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

    private static RewardList Gold(uint amount) => new() { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = amount } } };

    private static DefaultArgs Name(Event evt) => new() { Parameter = evt.Id };
}
