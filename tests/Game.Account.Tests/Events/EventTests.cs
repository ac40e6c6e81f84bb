/*
 * Checks how matches, kills and missions become points of an event, and points become rewards.
 * Some tests ask a single task what a match or kill is worth to it; others add events to the
 * account with Begin and let EventRules find and score them there. The helper Task writes a task's
 * conditions as short text. Times are passed in and count in seconds.
 */
using Game.Account.Configuration;
using Game.Account.Events;
using Game.Account.Missions;
using Protos;

namespace Game.Account.Tests.Events;

public sealed class EventTests
{
    private const long Now = 1000;

    private readonly PlayerAccount _account = new(new MetagameConfigCollection(new ConfigGameInfo { ConfigEvents = new ConfigEvents { SeeEventReward = new Reward { Category = RewardCategory.Seasonal, Amount = 5 } } }, Now));

    /// <summary>
    /// A solo win with two cats, a rhino and a guard killed. Guards count for "kill_guard" only, so
    /// "kill" finds three here. Each access builds a new object, so no test can alter another's
    /// match.
    /// </summary>
    private static PlayerExitArgs Match => new()
    {
        Char = "fox",
        RankPosition = 1,
        TeamSize = 1,
        Kills = { new PlayerStatsKill { OtherCharID = "cat" }, new PlayerStatsKill { OtherCharID = "cat" }, new PlayerStatsKill { OtherCharID = "rhino" }, new PlayerStatsKill { OtherCharID = "guard_red" } },
    };

    /// <summary>
    /// The player is a fox in the skin "fox_2". Where a task names an opponent, the kills of that
    /// opponent are counted: the second row finds two cats although it asks for a rhino as player.
    /// Without an opponent, character and skin must both fit.
    /// </summary>
    [Theory]
    [InlineData("kill", "", 3)]
    [InlineData("kill", "char_opponent=cat char_player=rhino", 2)]
    [InlineData("kill", "char_player=fox skin_player=fox_2", 3)]
    [InlineData("kill", "char_player=fox skin_player=fox_1", 0)]
    [InlineData("kill", "char_player=cat", 0)]
    [InlineData("kill_guard", "", 1)]
    [InlineData("placement", "placement=1", 1)]
    [InlineData("placement", "placement=2", 0)]
    [InlineData("play_match", "mode=duo", 0)]
    [InlineData("play_match", "mode=solo", 1)]
    [InlineData("open_chest", "chest_type=chest_1", 0)]
    public void A_match_does_what_tasks_ask_for(string type, string arguments, int times) => Assert.Equal(times, Task(type, arguments).CountIn(Match, "fox_2"));

    /// <summary>
    /// One kill is judged while the match still runs, so a placement cannot be done by it. A task
    /// that names both characters but no skin does not show as done, whereas the same task with the
    /// fitting skin does.
    /// </summary>
    [Theory]
    [InlineData("kill", "", "rhino", true)]
    [InlineData("kill", "", "guard_red", false)]
    [InlineData("kill", "char_opponent=cat", "rhino", false)]
    [InlineData("kill", "char_player=fox", "rhino", true)]
    [InlineData("kill", "char_player=fox char_opponent=cat", "cat", false)]
    [InlineData("kill", "char_player=fox char_opponent=cat skin_player=fox_2", "cat", true)]
    [InlineData("kill_guard", "", "guard_red", true)]
    [InlineData("placement", "placement=1", "cat", false)]
    public void A_kill_shows_as_a_task_done(string type, string arguments, string killed, bool isDone) => Assert.Equal(isDone, Task(type, arguments).IsCompletedByKill("fox", killed, "fox_2"));

    [Fact]
    public void Milestones_are_reached_and_paid_one_after_the_other()
    {
        var evt = Begin("event_daily");
        // The points are added out of order, so the rules must sort them by themselves. Each
        // reward's amount equals its points, which tells the claims apart below.
        evt.MilestonesRewards.Add(new uint[] { 200, 50, 150, 100 }.ToDictionary(static points => points, static points => new RewardList { Rewards = { new Reward { Amount = points } } }));
        (evt.Score, evt.Progress) = (120, 50);
        // Progress 50 means that the first milestone is paid. Score 120 has reached 100 but not
        // 150, so one reward waits and 30 points are missing. The last 30 points led from 90 past
        // 100; the last 10 led from 110 past nothing, hence -1.
        Assert.Equal((1, 30, 100, -1, false), (evt.CountAvailableRewards(), evt.GetPointsForNextMilestone(), evt.CompletedMilestoneWithPoints(30), evt.CompletedMilestoneWithPoints(10), evt.HasCompletedAllMilestones()));

        evt.Score = 500;
        // Each claim pays the lowest unpaid milestone and moves Progress on, so the order is 100,
        // 150, 200 and a fourth claim is refused.
        Assert.Equal([100u, 150u, 200u], Enumerable.Range(0, 3).Select(_ => Assert.Single(EventRules.ClaimMilestone(_account, evt.Id)).Amount));
        Assert.Throws<Game.Account.Routes.RequestException>(() => EventRules.ClaimMilestone(_account, evt.Id));
        Assert.Equal((true, -1), (evt.HasCompletedAllMilestones(), evt.GetPointsForNextMilestone()));
    }

    /// <summary>
    /// A match may finish after the special event has ended and still count: 599 seconds later it
    /// does, 600 seconds later it does not.
    /// </summary>
    [Theory]
    [InlineData(-1, 3)]
    [InlineData(599, 3)]
    [InlineData(600, 0)]
    public void The_special_event_counts_only_matches_that_have_cost_energy_and_began_before_its_end(int secondsSinceEnd, int points)
    {
        var (ranked, special, over) = (Begin("event_daily"), Begin("event_single"), Begin("event_weekly"));
        // An event that ends at this very second is over, and the extra time of the special event
        // does not apply to it.
        over.EndsAt = Now;
        (special.EndsAt, special.EventEnergy) = ((ulong)(Now - secondsSinceEnd), new EventEnergyConfig { EnergyCost = 2 });
        // Enough for one match at a cost of 2: the second paying match finds only 1 left and earns
        // the special event nothing. The daily event counts all three matches, 3 × 3 = 9.
        _account.Player.Data.EventEnergy = new EventEnergy { Amount = 3 };
        foreach (var evt in new[] { ranked, special, over })
            evt.Tasks.Add(new EventTask { Type = "play_match", Points = 3 });

        EventRules.FinishMatch(_account, Match, Now);
        for (var i = 0; i < 2; i++)
        {
            // Scoring comes before spending because it checks that the energy is there. The other
            // way round, the first match would already find 1 instead of 3.
            EventRules.FinishMatch(_account, new PlayerExitArgs(Match) { IsPayingEnergy = true }, Now);
            EventEnergyRules.Spend(_account, Now);
        }

        Assert.Equal((9, points, 0), (ranked.Score, special.Score, over.Score));
    }

    [Theory]
    [InlineData(0, false, "easy")]
    [InlineData(1, false, "medium")]
    [InlineData(2, false, "hard")]
    [InlineData(2, true, "")]
    public void A_mission_counts_for_events_when_it_is_done(int difficulty, bool isForSubscribers, string kind)
    {
        var evt = Begin("event_daily");
        // One task for each kind, so the task that scores reveals how the mission was classed. A
        // mission for subscribers scores none of them, not even "vip".
        evt.Tasks.Add(new[] { "vip", "easy", "medium", "hard" }.Select(static wanted => Task("finish_mission", $"mission_arg={wanted}")));
        var done = new List<string>();
        _account.Happened += deed =>
        {
            if (deed is EventScored scored)
                done.Add(scored.Task.MissionKind);
        };
        EventRules.FinishMission(_account, new MetagameMission(_account, new Mission { Difficulty = difficulty, SubscriberOnly = isForSubscribers }), Now);
        Assert.Equal(kind.Length > 0 ? [kind] : [], done);
    }

    [Fact]
    public void Looking_at_an_event_pays_once()
    {
        var evt = Begin("event_daily");
        // Still valid for one second. The configured reward names no currency, yet its 5 must
        // arrive in this one.
        _account.Events.Data.SeasonalCurrencies.Add(new SeasonalCurrency { Name = "tickets", ExpireDate = new() { Seconds = Now + 1 } });
        Assert.Equal(5u, EventRules.See(_account, evt.Id, Now)?.Amount);
        Assert.Null(EventRules.See(_account, evt.Id, Now));
        Assert.Equal(5, EventCurrencyRules.GetAmount(_account, "tickets", Now));
    }

    /// <summary>
    /// The numbers are the points, the milestone reached and the points still missing, with -1 for
    /// none. A reached milestone beats everything, and a higher one beats a lower one. Next comes
    /// the shorter way to a milestone, 2 before 3, and then the greater number of points. Equal
    /// news do not outrank each other.
    /// </summary>
    [Theory]
    [InlineData(1, 100, -1, 9, -1, 5, true)]
    [InlineData(1, 100, -1, 9, 200, 5, false)]
    [InlineData(1, -1, 3, 9, -1, -1, true)]
    [InlineData(1, -1, 3, 9, -1, 2, false)]
    [InlineData(9, -1, -1, 1, -1, -1, true)]
    [InlineData(1, -1, -1, 1, -1, -1, false)]
    public void The_news_closest_to_a_reward_goes_first(int points, long reached, int ahead, int otherPoints, long otherReached, int otherAhead, bool isFirst)
    {
        var (evt, task) = (new Event(), new EventTask());
        Assert.Equal(isFirst, new LiveEventTaskUpdateDesc(evt, task, points, reached, ahead).HasHigherPriority(new LiveEventTaskUpdateDesc(evt, task, otherPoints, otherReached, otherAhead)));
    }

    /// <summary>
    /// Conditions are written as "key=value", parted by spaces; an empty text gives a task without
    /// conditions. A repeated key throws.
    /// </summary>
    private static EventTask Task(string type, string arguments)
    {
        var task = new EventTask { Type = type, Points = 1 };
        foreach (var argument in arguments.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            task.Arguments.Add(argument.Split('=')[0], argument.Split('=')[1]);

        return task;
    }

    private Event Begin(string type)
    {
        // The type serves as id too, so a test can tell its events apart only if it begins one of
        // each type.
        var evt = new Event { Id = type, Type = type, EndsAt = Now + 100 };
        _account.Events.Data.Events.Add(evt);
        return evt;
    }
}
