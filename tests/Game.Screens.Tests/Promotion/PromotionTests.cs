/*
 * Checks what the home screen promotes: a crate event while it runs, a coin rush that returns, and
 * a collection of skins. Each test writes the promotion into the account's data, opens a screen
 * from it and lets game time pass with Wait. Times are Unix seconds counted from Runtime.Time, the
 * clock the tests take as now.
 */
using Game.Account.Characters;
using Game.Account.Tutorials;
using Game.Platform.Reporting;
using Game.Screens.Home;
using Game.Screens.Promotion;
using Protos;

namespace Game.Screens.Tests.Promotion;

public sealed class PromotionTests : ScreenTest
{
    /// <summary>Finishes the tutorial, during which nothing is promoted.</summary>
    public PromotionTests() => TutorialRules.Set(Account, MetagameTutorialStepType.Complete);

    [Fact]
    public void Home_promotes_an_event_as_long_as_it_runs()
    {
        var task = new PlayerCrateEventTask { CollectedAmount = 4, RequiredAmount = 10 };
        var now = (ulong)new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds();
        // The event begins 60 seconds from now and ends after 3600, so its counter must be missing
        // at first and there after Wait(61).
        Account.Get<GetPlayerCrateEventsAnswer>().Data.PlayerCrateEvents.Add(new PlayerCrateEvent { StartsAt = now + 60, EndsAt = now + 3600, PlayerCrateEventTasks = { task } });
        Open<MainMenuController>(Account);
        Assert.DoesNotContain("4/10", Texts);
        Wait(61);
        See("4/10");
        task.CollectedAmount = 10;
        // The task is changed in place, so Touch follows before the new count is expected on the
        // open screen.
        Account.Get<GetPlayerCrateEventsAnswer>().Touch();
        Wait(0.1);
        See("10/10");
        // More than 3661 seconds have now passed since the start, which is beyond EndsAt.
        Wait(3600);
        Assert.DoesNotContain("10/10", Texts);
    }

    [Fact]
    public void A_promotion_that_comes_back_is_news_once_more()
    {
        var promos = Account.Get<LiveopsPromos>();
        var news = new CoinRushPromotion();
        for (var time = 0; time < 2; time++)
        {
            var now = (ulong)new DateTimeOffset(Runtime.Time.UtcNow).ToUnixTimeSeconds();
            promos.Replace(new LiveopsPromos { CoinRushInstance = new CoinRushSpec { StartTime = now - 1, EndTime = now + 60, ShopChestMultiplier = 2 } });
            Assert.True(news.IsNews);
            Open<CoinRushPopupViewController>(Account, promos.Data.CoinRushInstance);
            Assert.False(news.IsNews);
            // The promotion ends 60 seconds after the pass began, so the next pass brings a new
            // period. IsNews must then be true again, although the same object was already seen in
            // the first pass.
            Wait(61);
        }
    }

    [Fact]
    public void A_collection_counts_the_skins_that_the_player_has()
    {
        var reports = new Platform.Tests.RemoteSettings.RecordedAnalytics();
        Runtime.Get<GameAnalytics>().AddLogger(reports);
        CharacterRules.Earn(Account, "penguin", 1);
        Account.AbTests.Data.Groups["mini_collections_from_liveops_platform"] = "false";
        // Two skins make the "0/2" below. Earning the penguin itself leaves the count at 0, and
        // only its skin 1 raises it.
        Account.AbTests.Data.Groups["collections_mvp_skins"] = """[{"char": "penguin", "skin": 1}, {"char": "lion", "skin": 1}]""";
        Open<MainMenuController>(Account);
        See("0/2");
        CharacterRules.EarnSkin(Account, "penguin", 1);
        Wait(0.1);
        Tap("1/2");

        // This skin waits for its animal.
        CharacterRules.EarnSkin(Account, "lion", 1);
        Wait(0.1);
        Tap("COMPLETE");
        // Keeps the first word of each recorded event and drops names without "Trigger", so other
        // events of the screens do not disturb the comparison.
        Assert.Equal(["TriggerCollectionsMVP", "TriggerCollectionsMvpComplete"], reports.Events.Select(static text => text.Split(' ')[0]).Where(static name => name.StartsWith("Trigger", StringComparison.Ordinal)));
    }
}
