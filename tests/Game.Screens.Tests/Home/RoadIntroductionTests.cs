/*
 * Follows a new player from the main menu to the first reward on the trophy road, and on to the
 * first chest. Furnish prepares the account and the answer to the claim, and must run before a
 * view opens. The tests then vary the timing: the player waits for the lesson, takes the reward
 * just before it, or has a league celebration due as well. Only the first test adds the class as a
 * logger, so only there does _steps fill up.
 */
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Chests;
using Game.Screens.Home;
using Game.Screens.Leagues;
using Game.Screens.TrophyRoad;
using Game.Screens.Tutorials;
using Protos;

namespace Game.Screens.Tests.Home;

public sealed class RoadIntroductionTests : ScreenTest, IAnalyticsLogger
{
    private const string Lesson = "Every step is a reward, and this one's yours!";

    private readonly List<string> _steps = [];

    private DataPlayer Player => Account.Player.Data;

    [Fact]
    public void A_new_player_is_led_to_his_first_reward_once()
    {
        Furnish(trophies: 88);
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Open<MainMenuController>(Account);
        Wait(1);
        See("Your trophies have earned you something. Come and see!");
        Tap("league");
        On<ProgressionViewController>();

        // The view begins with the road ahead, and then moves to the player at the start. The back key does nothing until that is over.
        Assert.DoesNotContain("START", Texts);
        GoBack();
        Wait(4);
        See("START");
        Assert.DoesNotContain("88", Texts);
        Assert.False(CanTap("Mastery"));
        Wait(4);
        See("88", Lesson);
        // Neither the back key nor the other tab may lead away from the lesson; the reward can
        // still be tapped afterwards.
        GoBack();
        Assert.False(CanTap("Mastery"));
        Tap("+50");
        Wait(3);
        Assert.Equal(20u, Player.TrophyRoadClaimed);
        GoBack();
        On<MainMenuController>();

        // The second thing that new players are shown is the chest that came with the trophies.
        Answer("metagame.chestHandler.startUnlocking", static _ => new DefaultAnswer { Code = QuenzaCodes.Ok });
        Wait(1);
        See("Another chest! It unlocks while you fight.");
        Assert.False(CanTap("league"));
        Tap("chest0");
        Wait(1);
        On<ChestPopupViewController>();
        Tap("unlock");
        Wait(1);
        // Furnish sets no unlock time, so a positive one comes from the tap on "unlock".
        Assert.True(Account.Chests.Data.MatchChests[0].UnlockTimestamp > 0);
        Assert.False(PlayerPreferences.GetCanShowReminder(ConditionalTutorialType.PresentTrophyRoad));
        // Range(0, 4) gives the steps 0 to 3, so six entries are expected. The whole list is
        // compared after the chest hint, which therefore must not log a conditional event either.
        Assert.Equal(["OnboardingConditionalBegin ", .. Enumerable.Range(0, 4).Select(static step => $"ConditionalOnboardingStep {step}"), "OnboardingConditionalEnd "], _steps);
        GoBack();
        On<MainMenuController>();
    }

    [Fact]
    public void Who_takes_the_first_reward_before_the_lion_speaks_is_not_sent_there_again()
    {
        Furnish(trophies: 88);
        Open<MainMenuController>(Account);
        Wait(1);
        Tap("league");
        On<ProgressionViewController>();
        // Polling in steps of 0.1 ties the next wait to the moment when the reward becomes
        // available, rather than to the opening of the view.
        Patience.Until(() => Texts.Contains("+50") && CanTap("+50"), () => Wait(0.1));

        // The lion is about to speak.
        Wait(0.9);
        Tap("+50");
        Wait(3);
        Assert.Equal(20u, Player.TrophyRoadClaimed);
        Assert.DoesNotContain(Lesson, Texts);
        GoBack();
        Wait(1);
        // The chest hint comes next, without another call to the road.
        See("Another chest! It unlocks while you fight.");
    }

    [Fact]
    public void Who_comes_with_his_first_trophies_to_another_league_sees_one_thing_after_the_other()
    {
        Furnish(trophies: 95);
        Open<MainMenuController>(Account);
        // This happens before the road opens, so that celebration and lesson are both due there.
        Runtime.Get<MetagameCacheCollection>().PlayerCache.UpdateTrophiesAndLeague(10);
        Open<ProgressionViewController>(Account);
        WaitFor<LeagueCelebrationViewController>();
        Assert.DoesNotContain(Lesson, Texts);
        // Nothing is tapped here: the celebration has to end by itself before the lesson appears.
        Wait(10);
        Wait(2);
        On<ProgressionViewController>();
        See(Lesson);
        Tap("+50");
        Wait(1);
        Assert.Equal(20u, Player.TrophyRoadClaimed);
        // The reward is taken, so the tab that is blocked during the lesson works again.
        Tap("Mastery");
        See("Fox");
    }

    /// <summary>Fills the account with the first trophies and the first chest.</summary>
    private void Furnish(uint trophies)
    {
        Answer("metagame.trophyRoadHandler.claimReward", static _ => new PurchaseAnswer());
        CharacterRules.Earn(Account, "cat", 1);
        CharacterRules.Select(Account, "cat");
        // The animal was earned above, so it is found. It gets ten trophies fewer than the player,
        // for instance 78 of 88; the subtraction is unsigned, so at least 10 must be passed.
        var fox = CharacterRules.Find(Account, "cat")!;
        (Player.Tutorial, Player.League, Player.Trophies, Player.SeasonMaxTrophies, Player.MaxTrophies) = ((uint)MetagameTutorialStepType.Complete, 1, trophies, trophies, trophies);
        (fox.Trophies, fox.SeasonMaxTrophies) = (trophies - 10, trophies - 10);
        // Four slots, of which the first alone is filled. Home shows it as chest0.
        Account.Chests.Data.MatchChests.Add([new DataChest { Type = "chest_1", League = 1 }, new DataChest(), new DataChest(), new DataChest()]);
    }

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        // A missing step number comes as null and is written as nothing, so such an entry ends in
        // a space, like "OnboardingConditionalBegin ".
        if (eventId.Contains("Conditional"))
            _steps.Add($"{eventId} {parameters.GetValueOrDefault("conditionalOnboardingStepNumber")}");
    }
}
