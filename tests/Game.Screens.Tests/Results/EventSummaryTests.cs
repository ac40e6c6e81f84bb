/*
 * Covers what the player learns about an event after a match, first in the model and then on the
 * screens. The first test computes EventSummaryScreenModel from an event and the points gained,
 * without opening anything. The others open the event summary or the match summary with samples
 * and follow their animations by waiting. The waits build on each other, since each step must have
 * ended before its text can be seen.
 */
using Engine.Input;
using Game.Account.Characters;
using Game.Account.Events;
using Game.Account.Modes;
using Game.Platform.Preferences;
using Game.Screens.Events;
using Game.Screens.Results;
using Protos;

namespace Game.Screens.Tests.Results;

public sealed class EventSummaryTests : ScreenTest
{
    /// <summary>There are milestones at 50, 100 and 200 points. The player has claimed the first one.</summary>
    /// <param name="score">The score after the match, which includes its points if the match counts.</param>
    [Theory]
    [InlineData(true, 110, 30, 1, 50, 30, true, "100", "")]      // reached by this match
    [InlineData(true, 90, 30, 1, 40, 10, false, "", "")]         // on the way
    [InlineData(true, 160, 10, 2, 60, 50, false, "", "")]        // past a milestone that can still be claimed
    [InlineData(true, 230, 20, 2, 100, 100, true, "200", "")]    // past all milestones, the last of which can still be claimed
    [InlineData(false, 80, 30, 1, 50, 30, false, "", "200b 200c 200")]
    [InlineData(false, 60, 20, 1, 30, 10, false, "", "100 200b 200c 200")]
    [InlineData(false, 230, 20, 2, 100, 100, false, "", "")]
    public void A_match_shows_the_milestone_for_which_it_has_counted(bool isEventMatch, int score, int gained, int index, int points, int lastSeen, bool isAnnounced, string toCollect, string lost)
    {
        // Progress is the threshold up to which rewards were claimed, so the milestone at 50 no
        // longer counts as collectable.
        var evt = new Event { Score = score, Progress = 50 };
        foreach (var (threshold, rewards) in ((uint, string[])[])[(50, ["50"]), (100, ["100"]), (200, ["200", "200b", "200c"])])
            evt.MilestonesRewards[threshold] = new RewardList { Rewards = { rewards.Select(static type => new Reward { Type = type }) } };

        // Points are measured from the previous milestone and end at the next. A score of 110 with
        // 30 gained was 80 before: between 50 and 100 that is 30 last seen and 50 now, and passing
        // 100 announces it. Without an event match the score lacks the gain, so 80 is the last
        // seen and 110 the result it would have had.
        var summary = EventSummaryScreenModel.Of(evt, isEventMatch, [new EventTaskCounter(new EventTask { Type = EventTaskRules.Kill, Points = 1 }, gained, gained)]);
        Assert.Equal((index, points, lastSeen, isAnnounced), summary.Progress is { } way ? (way.Index, way.Points, way.LastSeen, way.IsAnnounced) : default);
        // Only the first reward to collect is compared. The lost ones are those beyond the score
        // the match would have reached: 60 and 20 make 80 and leave the milestones at 100 and 200,
        // while 80 and 30 make 110 and leave only 200. The first reward of a milestone comes last.
        Assert.Equal((toCollect, lost), (string.Join(' ', summary.RewardsToCollect.Take(1).Select(static reward => reward.Type)), string.Join(' ', summary.LostRewards.Select(static reward => reward.Type))));
    }

    [Fact]
    public void Tasks_come_one_by_one_and_make_room_for_what_they_have_brought()
    {
        Open<EventSummaryScreenViewController>();
        Wait(0.8);
        // After 0.8 seconds the first task is there and a later one is not, which proves that they
        // do not all appear together.
        Assert.True(Shows("Come first") && !Shows("Defeat a guard"));
        Wait(1.4);
        See("Defeat an animal", "x2", "+6", "Defeat a guard");
        // Going back must not leave the summary while it is still telling its tasks.
        GoBack();
        On<EventSummaryScreenViewController>();
        Wait(3);
        See("Pick this up in the event!");
        Assert.False(Shows("These points only come from event matches!"));
        Tap("Continue");
        Wait(9);
        See("Match results");

        // The same summary after a match outside the event has to explain why its points did not
        // count.
        Open<EventSummaryScreenViewController>(Account, ResultSamples.Finish(isEventMatch: false));
        Wait(3);
        See("These points only come from event matches!");
    }

    [Theory]
    [InlineData(18, "Next event match")]
    [InlineData(120, "Play again")]
    public void Another_match_of_the_event_is_offered_as_long_as_it_runs_and_has_prizes(int score, string offer)
    {
        (Account.Player.Data.Trophies, Account.Player.Data.MaxTrophies) = (600, 600);
        Account.Player.Touch();
        // The match is given a mode of its own, since the offer to play again refers to the last
        // mode played.
        var result = ResultSamples.Finish(isEventMatch: true, score) with { LastMatchGameMode = new MetagameGameMode(new DataGameMode { Key = "solo", TeamSize = 1 }, 0, 0, 0) };
        // The event has 60 seconds left. After Wait(10) it still runs, and after Wait(60) it is
        // over, so the offer must fall back to a normal match even for a score of 18.
        result.Event!.Event.EndsAt = (ulong)PlayerPreferences.CurrentTime() + 60;
        Account.Events.Touch();
        Open<SummaryScreenViewController>(Account, result);
        Wait(10);
        See(offer, "To the event");
        Wait(60);
        See("Play again");

        // The first title is celebrated at home.
        CharacterRules.Earn(Account, result.CharId, 1);
        CharacterRules.Find(Account, result.CharId)!.PrestigeTitle = PrestigeTitle.GrandMaster1;
        Account.Inventory.Touch();
        Wait(0.1);
        See("Your first title! Come home and celebrate.", "Home");
    }

    [Fact]
    public void No_key_spends_energy_on_another_match_of_the_event()
    {
        Open<SummaryScreenViewController>(Account, ResultSamples.Finish(isEventMatch: true));
        Wait(10);
        See("Next event match");
        // Enter must lead to the events screen, where the player can still decide, and not start
        // the match that is on offer.
        Runtime.Get<InputState>().SetKey(Key.Enter, isDown: true);
        Wait(1);
        On<LiveEventsController>();
    }

    [Fact]
    public void The_summary_begins_with_events_where_something_waits()
    {
        Open<SummaryScreenViewController>();
        Wait(9);
        See("The great hunt", "+12");
        // The tap leads from the summary to the event itself, whose missions are then reached
        // through their own tab.
        Tap("The great hunt");
        See("THE GREAT HUNT");
        Wait(5);
        Tap("Missions");
        See("Come first in 2 matches");
    }
}
