/*
 * Follows the special event button at home: it replaces the events button while the event runs,
 * changes its text once a reward waits, and gives way again after the end.
 */
using Game.Metagame;
using Game.Screens.Events;
using Game.Screens.Home;
using Protos;

namespace Game.Screens.Tests.Events;

public sealed class SpecialEventButtonTests : ScreenTest
{
    [Fact]
    public void A_special_event_calls_for_players_at_home_until_it_ends_and_says_when_rewards_wait()
    {
        Open<MainMenuController>();
        Assert.True(Shows("events"));
        var special = EventSamples.BeginSpecialEvent(Account);
        Wait(1);
        See("Play now", "Hot");
        Assert.False(Shows("events"));

        (special.Seen, special.Score) = (true, 20);
        // A score of 20 passes this milestone at 10, so a reward waits.
        special.MilestonesRewards[10] = new RewardList();
        Account.Events.Touch();
        Wait(1);
        See("Claim", "Rewards");

        // Waits out the rest of the event plus one second.
        Wait((long)special.EndsAt - Runtime.Get<MetagameCacheCollection>().Clock.Now() + 1);
        Assert.False(Shows("specialEvent"));
        Assert.True(Shows("events"));
    }
}
