/*
 * Exercises the live events screen: which milestones can be fetched, how prizes are claimed, and
 * what is shown for rankings, missing contests and beginners. Many tests start with OpenContests,
 * which registers the test class as analytics logger, opens the screen and goes to the contests;
 * they then set a server answer, tap, and look at the texts or the account. An answer has to be
 * registered before the step that asks for it. Hunt and Special look up their events by position
 * in the account's list, so they follow it when it changes.
 */
using Game.Account.Characters;
using Game.Account.Events;
using Game.Account.Items;
using Game.Account.Routes;
using Game.Platform.Reporting;
using Game.Screens.Events;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;
using static Game.Screens.Widgets.MilestoneCard;

namespace Game.Screens.Tests.Events;

public sealed class LiveEventsTests : ScreenTest, IAnalyticsLogger
{
    private const string Claim = "metagame.eventHandler.claimMilestoneReward";
    private const string ClaimRest = "metagame.eventHandler.claimAllPendingRewards";
    private const string Results = "metagame.eventHandler.getEventResults";

    private readonly List<string> _reports = [];

    private Event Hunt => Account.Events.Data.Events[0];
    private Event Special => Account.Events.Data.Events[2];

    [Theory]
    [InlineData("event_daily", 100, 250, "Collected ReadyToCollect InProgress")]
    [InlineData("event_daily", 100, 350, "Collected ReadyToCollect PendingToCollect")]
    [InlineData("event_daily", 0, 20, "InProgress Locked Locked")]
    [InlineData("event_single", 100, 250, "Collected ReadyToCollect Locked")]
    [InlineData("event_single", 300, 900, "Collected Collected Collected")]
    public void One_milestone_after_the_other_can_be_fetched(string type, int progress, int score, string states)
    {
        // The milestones are given out of order and must be listed as 100, 200, 300. Progress is
        // the last one fetched. With 100 fetched and 250 points, 200 is ready and 300 is in
        // progress, or locked in an event_single. With 350 points 300 is reached too, but has to
        // wait for 200, hence PendingToCollect.
        var evt = new Event { Type = type, Progress = progress, Score = score, MilestonesRewards = { [300] = new(), [100] = new(), [200] = new() } };
        Assert.Equal(states, string.Join(' ', evt.ListMilestones().Select(static milestone => milestone.State)));
    }

    [Theory]
    [InlineData(100, 130, 110, 1, 30, 10, 20)]
    [InlineData(100, 500, 100, 1, 100, 0, 400)]
    [InlineData(300, 500, 500, 2, 100, 100, 0)]
    public void The_bar_leads_to_the_first_milestone_that_is_left(int progress, int score, int seen, int from, int points, int seenPoints, int gained)
    {
        // Progress 100 makes 200 the milestone to reach, so the bar starts at 100: 130 points fill
        // 30 of 100, the 110 seen before fill 10, and 20 are new. 500 points fill no more than
        // 100, though 400 count as gained. With all milestones fetched, the last stretch from 200
        // to 300 stays full.
        var evt = new Event { Progress = progress, Score = score, LastSeenScore = seen, MilestonesRewards = { [300] = new(), [100] = new(), [200] = new() } };
        Assert.Equal(new MilestoneProgress(from, points, 100, seenPoints, gained), evt.FindWay());
    }

    [Fact]
    public void A_milestone_is_fetched_once_however_quickly_one_taps()
    {
        OpenContests();
        // The open task holds the server's answer back, so that the second tap falls into the time
        // while the first claim is under way.
        var answer = new TaskCompletionSource<IMessage>();
        Runtime.Get<SampleServer>().Answer(Claim, answer.Task);
        Tap("Collect");
        Tap("Collect");
        answer.SetResult(new ClaimEventMilestoneAnswer { Code = QuenzaCodes.Ok, StepClaimed = 25, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 6 } } });
        Wait(4);
        See("356");
        // Progress follows StepClaimed in the answer, not the score.
        Assert.Equal(25, Hunt.Progress);

        // The selected event stays selected while time passes.
        Wait(10);
        Assert.Equal(["LiveEventSelected", "LiveEventSelected"], _reports.Where(static name => name == "LiveEventSelected"));
        // The list is exact and in order, so a second claim would show up as extra entries.
        Assert.Equal(["LiveEventClaimMilestoneSuccess", "RankedEventsClaimedReward", "LiveEventClaimMilestoneAttempt"], _reports.Where(static name => name.Contains("Claim", StringComparison.Ordinal)));
    }

    [Fact]
    public void Several_prizes_of_a_contest_are_listed_beside_them()
    {
        OpenContests();
        Answer(Claim, static _ => new ClaimEventMilestoneAnswer
        {
            Code = QuenzaCodes.Ok,
            StepClaimed = 25,
            Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 6 }, new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 40 } },
        });
        Tap("Collect");
        Assert.True(WaitFor<RewardViewController>().HasPreview);
    }

    [Fact]
    public void What_the_server_refuses_still_waits()
    {
        OpenContests();
        Answer(Claim, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed));
        Tap("Collect");
        See("That didn't work. Please try again.");
        Tap("OK");
        See("Collect");
    }

    [Fact]
    public void The_next_event_takes_the_place_of_one_that_has_paid_everything()
    {
        OpenContests();
        EventSamples.End(Hunt);
        // The copy comes from an ended event, so its end is moved 100,000 seconds ahead, and
        // points, progress and rank go back to 0. A new id makes it a different event.
        var next = Hunt.Clone();
        (next.Id, next.Score, next.Progress, next.Rank, next.EndsAt) = ("daily-2", 0, 0, 0, next.EndsAt + 100_000);
        Account.Events.Data.Events.Add(next);
        Account.Events.Touch();
        Wait(4);
        See("Collect your prizes!", "#2");

        Answer(ClaimRest, static _ => new ClaimAllPendingRewardsAnswer { Code = QuenzaCodes.Ok, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 15 } } });
        Tap("collectRest");
        Wait(4);
        // 365 is the 350 of the sample account plus the 15 just paid, and 0/5 comes from the new
        // event, which has no points yet.
        See("365", "0/5");
        Assert.DoesNotContain("Collect your prizes!", Texts);
    }

    [Fact]
    public void A_type_of_contest_keeps_its_place_while_none_is_running()
    {
        OpenContests();
        Account.Events.Data.Events.Remove(Hunt);
        Account.Events.Touch();
        Wait(1);
        // With the daily contest gone the screen turns to the weekly one, but the daily type can
        // still be chosen and says that nothing is running.
        See("Incredible week");
        Tap("Daily event");
        See("Soon", "No contest here right now.\nThe next one starts soon.");
        Tap("Weekly event");
        Assert.True(Shows("ranking"));
    }

    [Fact]
    public void Each_prize_of_an_event_is_explained()
    {
        OpenContests();
        var prizes = Account.Events.Data.Events.SelectMany(static evt => evt.MilestonesRewards.Values.Concat(evt.RankRewards.Values)).SelectMany(static group => group.Rewards).ToArray();
        Assert.Contains(prizes, static prize => prize.Category == RewardCategory.Skin);
        Assert.DoesNotContain(prizes, static prize => prize.GetLocalizedTip().Length == 0);

        var item = new Reward { Category = RewardCategory.Item, Type = "leaf_cape", ReceiverChar = "cat", Amount = 2, Rarity = 2 };
        var tip = item.GetLocalizedTip();
        // The tip depends on what the player owns, so the same reward must read differently after
        // he has earned the item.
        ItemRules.Earn(Account, "leaf_cape", "cat", tokens: 30, now: 0);
        Assert.NotEqual(tip, item.GetLocalizedTip());

        // The first tokens of an animal bring the animal itself.
        var animal = new Reward { Category = RewardCategory.Character, Type = "polarbear", Amount = 20 };
        Assert.Equal("An animal you don't have yet.", animal.GetLocalizedTip());
        CharacterRules.Earn(Account, "polarbear", 1);
        Assert.Equal("Tokens make your polar bear stronger.", animal.GetLocalizedTip());

        // A random skin names what it can be, but only as many as there is room for.
        var skin = new Reward { Category = RewardCategory.Skin, Type = "locked", Amount = 1 };
        // With all animals owned, there are more skins in question than the tip has lines for.
        foreach (var charId in Account.Config.CharacterConfig.Chars.Select(static character => character.Id))
            CharacterRules.Earn(Account, charId, 1);
        var lines = skin.GetLocalizedTip().Split('\n');
        Assert.Equal("You get one of these:", lines[0]);
        // One heading, seven names and the line that counts the rest.
        Assert.Equal(9, lines.Length);
        Assert.Matches(@"^… or one of \d\d+ others$", lines[^1]);
    }

    [Fact]
    public void Who_looks_at_an_event_for_the_first_time_is_paid_once()
    {
        var requests = 0;
        Open<LiveEventsController>();
        Hunt.Seen = false;
        Answer("metagame.eventHandler.setEventSeen", _ =>
        {
            requests++;
            return new SetEventSeenAnswer();
        });
        Tap("Contests");
        Wait(3);
        See("150");
        Tap("Special event");
        Tap("Contests");
        Assert.Equal(1, requests);

        // The list marks the other events that the player has not looked at.
        var other = Runtime.Scenes.FindAll<LiveOpsEventsSidebarButtonView>().First(static button => !button.IsSelected).Shown!;
        var news = other.News;
        other.Event.Seen = false;
        Assert.Equal(news + 1, other.News);
    }

    [Fact]
    public void The_server_hears_how_far_the_player_has_seen_himself_come()
    {
        var seen = new List<int>();
        Open<LiveEventsController>();
        Answer("metagame.eventHandler.updateLastSeenScore", args =>
        {
            seen.Add(((UpdateLastSeenScoreArgs)args).LastSeenScore);
            return new DefaultAnswer { Code = QuenzaCodes.Ok };
        });
        Special.Score += 20;
        Account.Events.Touch();
        Wait(1);
        // More points alone send nothing; the seen score goes out, once, when Progress moves on as
        // well.
        Assert.Empty(seen);

        Special.Progress = 37;
        Account.Events.Touch();
        Wait(1);
        Assert.Equal([67], seen);
    }

    [Fact]
    public void A_ranking_that_did_not_come_can_be_asked_for_again()
    {
        OpenContests();
        // The popup must open although the request fails. The second answer for this route
        // replaces this one before the retry.
        Answer(Results, static _ => throw new RequestException(QuenzaCodes.NotFound));
        Tap("Ranking");
        On<LiveOpsRankingPopupViewController>();
        // 34 points lie between the limits 40 and 30, so they reach the fourth of the five groups.
        var answer = new EventResults { GroupsMinScore = { 80, 60, 40, 30, 20 }, PlayerRank = 250, PlayerRankPercentage = 7, RankTopPlayers = { new RankTopPlayer { Name = "Bo", Rank = 1, RankGroup = 1, Score = 80 } } };
        Answer(Results, _ => new EventResultsAnswer { Result = answer });
        Tap("retry");
        See("Bo", "7%");

        // With 34 points the player's rank brings a little gold and some tickets.
        Assert.Equal("x25", Texts.Last(static text => text.StartsWith('x')));
    }

    [Fact]
    public void Beginners_learn_when_events_open_and_see_them_as_soon_as_they_do()
    {
        var account = Account;
        EventSamples.Furnish(account);
        // League 9 is required before the screen opens, so it starts locked and must change by
        // itself when the player's league rises.
        account.Config.LiveOpsEventsConfig.UpdateConfig(new ConfigEvents { MinPlayerLeague = 9, NumEventsToShow = 3, RankTier = 5 });
        Open<LiveEventsController>(account);
        See("Events open in league 9");
        account.Player.Data.League = 9;
        account.Player.Touch();
        Wait(1);
        See("Battle!");
    }

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed) => _reports.Add(eventId);

    private void OpenContests()
    {
        // The logger goes in first, so that selections made while the screen opens are recorded
        // too.
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Open<LiveEventsController>();
        Tap("Contests");
        Wait(1);
        See("The great hunt");
    }
}
