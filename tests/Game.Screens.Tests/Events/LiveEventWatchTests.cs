/*
 * Checks that the client leaves the server alone while events are locked, asks within a second
 * once they are unlocked, and asks again until it gets events. The numbered answers play a server
 * that learns of the unlocking late: a refusal, an empty list, then three events. The feature must
 * be locked before the menu opens.
 */
using Game.Account.Events;
using Game.Account.Routes;
using Game.Account.TrophyRoad;
using Game.Platform.Clock;
using Game.Screens.Home;
using Protos;

namespace Game.Screens.Tests.Events;

public sealed class LiveEventWatchTests : ScreenTest
{
    [Fact]
    public void Live_events_begin_as_soon_as_the_player_has_won_access_to_them()
    {
        var asked = 0;
        Account.Player.Data.MaxTrophies = 10_000;
        Account.UnlockedFeatures.Data.Features["events"] = false;
        Open<MainMenuController>(Account);
        Answer("metagame.eventHandler.getEvents", _ =>
        {
            // At the first request the server does not know yet that the player has unlocked events.
            var now = (ulong)Runtime.Get<SafeClock>().Now();
            return asked++ switch
            {
                0 => throw new RequestException(QuenzaCodes.PreconditionFailed, "not yet"),
                1 => new GetEventsAnswer { Code = QuenzaCodes.Ok },
                _ => new GetEventsAnswer { Code = QuenzaCodes.Ok, Events = { new[] { "a", "b", "c" }.Select(id => new Event { Id = id, EndsAt = now + 1000 }) } },
            };
        });
        Wait(20);
        Assert.Equal(0, asked);

        FeatureRules.Unlock(Account, "events");
        Wait(1);
        Assert.Equal(1, asked);
        Wait(10);
        Assert.Equal(2, asked);
        // An empty list is treated like the refusal: the client asks again within ten seconds.
        Wait(10);
        Assert.Equal(3, asked);
        Assert.Equal(3, EventRules.GetActive(Account, Runtime.Get<SafeClock>().Now()).Count());
    }
}
