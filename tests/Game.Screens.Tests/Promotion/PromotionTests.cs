using Game.Screens.Home;
using Protos;

namespace Game.Screens.Tests.Promotion;

public sealed class PromotionTests : ScreenTest
{
    [Fact]
    public void Home_promotes_an_event_as_long_as_it_runs()
    {
        var task = new PlayerCrateEventTask { CollectedAmount = 4, RequiredAmount = 10 };
        var now = (ulong)new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds();
        Account.Get<GetPlayerCrateEventsAnswer>().Data.PlayerCrateEvents.Add(new PlayerCrateEvent { StartsAt = now + 60, EndsAt = now + 3600, PlayerCrateEventTasks = { task } });
        Open<MainMenuController>(Account);
        Assert.DoesNotContain("4/10", Texts);
        Wait(61);
        See("4/10");
        task.CollectedAmount = 10;
        Account.Get<GetPlayerCrateEventsAnswer>().Touch();
        Wait(0.1);
        See("10/10");
        Wait(3600);
        Assert.DoesNotContain("10/10", Texts);
    }
}
