/*
 * Checks how earned rewards are merged, ordered, marked as new and shown one by one. Most tests
 * credit rewards to the player's caches through Earn, then wrap the result in a RewardReveal for
 * the ceremony screen or pass it to RewardContent, which needs no screen. Two tests hand a
 * ready-made CollectedRewards to RewardPresentation instead and follow the celebrations it opens.
 * What the account owns decides how a reward appears, so it is set up before Earn runs. Game time
 * moves only through the waits, taps and key presses of the base class.
 */
using Game.Account.Characters;
using Game.Account.Items;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Metagame.Rewards;
using Game.Platform.Reporting;
using Game.Screens.Loadouts;
using Game.Screens.Navigation;
using Game.Screens.Rewards;
using Game.Screens.Tests.Navigation;
using Game.Screens.Upgrades;
using Protos;

namespace Game.Screens.Tests.Rewards;

public sealed class RewardRevealTests : ScreenTest, IAnalyticsLogger
{
    /// <summary>
    /// Collects the asset lists from the ceremony's analytics events. xUnit creates a new instance
    /// of the class for each test, so the list starts empty.
    /// </summary>
    private readonly List<string> _told = [];

    [Fact]
    public void Rewards_come_one_after_the_other_and_wild_taps_skip_none()
    {
        // With the cat already owned, its 14 count as tokens; otherwise the first of them would
        // bring the animal itself, as with the lion.
        CharacterRules.Earn(Account, "cat", 40);
        Runtime.Get<GameAnalytics>().AddLogger(this);
        var screen = Open<RewardViewController>(
            Account,
            new RewardReveal(
                Earn(
                    new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 200 },
                    new Reward { Category = RewardCategory.Character, Type = "cat", Amount = 14 },
                    new Reward { Category = RewardCategory.Treats, Type = "cat", Amount = 3 },
                    new Reward { Category = RewardCategory.Character, Type = "lion", TypeOrigin = "locked", Amount = 1 },
                    new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 50 }),
                "test"));
        var seen = new List<string>();
        // Each round clicks once and lets two frames pass, so 400 rounds give the ceremony about
        // 13 seconds to close. The button is clicked directly, whether or not a finger could reach
        // it. A text is noted only when it differs from the last one, so a skipped reward would be
        // missing from the list.
        for (var i = 0; i < 400 && screen.ViewSceneObject.Exists(); i++)
        {
            if (screen.Shown is { } shown && shown.Reward is var reward && $"{reward.Type} {reward.Amount}" is var text && seen.LastOrDefault() != text)
                seen.Add(text);

            Find<Engine.Ui.Button>("screen").Click();
            Wait(0.03);
        }

        // The order is not the one in which the rewards were given: the lion, given fourth, comes
        // first, and the currency comes last, with 200 and 50 added up to 250.
        Assert.Equal(["lion 1", "cat 3", "cat 14", "soft 250"], seen);
        Assert.False(screen.ViewSceneObject.Exists());
        // The single entry proves that the event is sent once for the whole ceremony. It has the
        // merged currency and leaves out the treats.
        Assert.Equal(["char_lion|char_tokens_cat Amount: 14|currency_soft Amount: 250"], _told);
    }

    [Fact]
    public void Newcomers_read_when_the_pack_of_cards_that_they_won_can_be_opened()
    {
        // The collections must be switched on and both requests answered, since a request without
        // an answer stays pending.
        Account.AbTests.Data.Groups["collections_enabled"] = "true";
        Answer("metagame.collectionsHandler.getPlayerAlbums", static _ => new GetPlayerAlbumsAnswer());
        Answer("metagame.collectionsHandler.processPackReward", static _ => new RewardList());
        Open<RewardViewController>(Account, new RewardReveal(Earn(new Reward { Category = RewardCategory.Pack, Type = "1", Amount = 1, Rarity = 1 }), "test"));
        See("Common card pack", "It'll wait until your album opens in league 4.");
    }

    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        // Other events pass through here too and need not have this parameter, whose lookup would
        // throw if it were missing.
        if (eventId == "RewardsShownInCeremony")
            _told.Add(parameters["unlockedAssets"]);
    }

    [Fact]
    public void The_list_beside_a_long_ceremony_goes_along()
    {
        string[] animals = ["cat", "lion", "gorilla", "panda", "frog", "rhino", "owl", "tiger"];
        foreach (var animal in animals)
            CharacterRules.Earn(Account, animal, 1);

        // The amounts run from 11 for the cat to 18 for the tiger. As no two are equal, an amount
        // identifies the row of one animal.
        var screen = Open<RewardViewController>(
            Account, new RewardReveal(Earn([.. animals.Select(static (animal, index) => new Reward { Category = RewardCategory.Character, Type = animal, Amount = (uint)index + 11 })]), "test") { HasSidebarPreview = true });
        for (var i = 0; i < animals.Length; i++)
        {
            Wait(2);
            // The expected amount is read from the step on show, so the test does not depend on
            // the order of the animals. A row's first word is its amount, such as "x11".
            Assert.Contains($"x{screen.Shown!.Reward.Amount}", Rows().Select(static row => row.Split(' ')[0]));
            Tap("screen");
        }
    }

    [Fact]
    public void A_new_animal_does_not_stand_in_the_way_of_taps()
    {
        var screen = Open<RewardViewController>(Account, new RewardReveal(Earn(new Reward { Category = RewardCategory.Character, Type = "lion", TypeOrigin = "locked", Amount = 1 }), "test"));
        Wait(4);
        See("Lion", "Continue");
        // One tap has to be enough to end the ceremony, as this is its only reward.
        Tap("screen");
        Wait(1);
        Assert.False(screen.ViewSceneObject.Exists());
    }

    [Fact]
    public void Only_what_the_player_lacked_is_called_new()
    {
        CharacterRules.Earn(Account, "cat", 1);
        CharacterRules.Earn(Account, "lion", 1);
        ItemRules.Earn(Account, "trophy_belt", "cat", 1, 0);
        // Here TypeOrigin contradicts the account: the cat and its belt are "locked" but owned,
        // while the lion's belt is "unlocked" but missing. Only the lion's belt may count as new,
        // so the account decides.
        var collected = Earn(
            new Reward { Category = RewardCategory.Item, Type = "trophy_belt", ReceiverChar = "cat", TypeOrigin = "locked", Amount = 1 },
            new Reward { Category = RewardCategory.Item, Type = "trophy_belt", ReceiverChar = "lion", TypeOrigin = "unlocked", Amount = 1 },
            new Reward { Category = RewardCategory.Character, Type = "cat", TypeOrigin = "locked", Amount = 1 });
        var content = new RewardContent(collected.Rewards, collected.News, Runtime.Get<MetagameCacheCollection>());
        Assert.Equal("lion", Assert.Single(content.All, static reward => reward.IsNew).Reward.ReceiverChar);
    }

    /// <summary>Each of several draws can choose the same animal.</summary>
    [Fact]
    public void Tokens_that_an_animal_gets_twice_are_added_up()
    {
        CharacterRules.Earn(Account, "cat", 1);
        var tokens = new Reward { Category = RewardCategory.Character, Type = "cat", TypeOrigin = "unlocked", Amount = 100 };
        // The clone makes two separate rewards of 100, which become one step of 200.
        Assert.Equal([200], Reveal(tokens, tokens.Clone()));

        // The first tokens of a new animal bring the animal itself.
        tokens.Type = "lion";
        // The lion is not owned yet, so its first 100 remain a step of their own, and the other
        // two become 100 + 100 = 200.
        Assert.Equal([100, 200], Reveal(tokens, tokens.Clone(), tokens.Clone()));

        IEnumerable<uint> Reveal(params Reward[] rewards)
        {
            var collected = Earn(rewards);
            return new RewardContent(collected.Rewards, collected.News, Runtime.Get<MetagameCacheCollection>()).Steps.Select(static step => step.Reward.Amount);
        }
    }

    [Fact]
    public void Tokens_bring_an_item_to_its_next_level()
    {
        Open<ItemsViewController>();
        ItemRules.Earn(Account, "trophy_belt", "cat", 1, 0);
        var tokens = new Reward { Category = RewardCategory.Item, Type = "trophy_belt", ReceiverChar = "cat", Amount = 1 };
        // The rewards are passed on without Earn, so the test itself credits no tokens. The task
        // is not awaited because the celebrations need game time, which passes only in the waits
        // below.
        Runtime.Get<RewardPresentation>().Show(new CollectedRewards([tokens], RewardsDelta.None), "test").Forget();
        Wait(1);
        On<TokenCelebrationViewController>();
        GoBack();
        Wait(1);
        On<LevelUpCelebrationViewController>();
        See("Trophy belt", "3", "4");
    }

    /// <summary>After a lost connection, the answer to a request comes before the menus are free again.</summary>
    [Fact]
    public void A_celebration_behind_the_loading_screen_waits_for_the_player()
    {
        Open<ItemsViewController>();
        var wireframe = Runtime.Get<SceneWireframe>();
        wireframe.PresentLoadingView("connection");
        var tokens = new Reward { Category = RewardCategory.Item, Type = "trophy_belt", ReceiverChar = "cat", Amount = 1 };
        Runtime.Get<RewardPresentation>().Show(new CollectedRewards([tokens], RewardsDelta.None), "test").Forget();
        // Longer than the celebration lasts, as the end of the test shows. If its time ran behind
        // the loading screen, it would be over before the player could see it.
        Wait(8);
        wireframe.DismissLoading("connection");
        Wait(3);
        On<TokenCelebrationViewController>();
        // The celebration is still there 3 seconds after the loading screen has gone, and has
        // closed by itself after 6.
        Wait(3);
        Assert.IsNotType<TokenCelebrationViewController>(Top);
    }

    [Fact]
    public void Rewards_show_even_if_the_screen_that_brings_them_closes_while_they_load()
    {
        Open<ItemsViewController>();
        var screens = Runtime.Get<Screens>();
        screens.Open<ScreensTests.Question>("Take it?").Forget();
        var question = On<ScreensTests.Question>();
        screens.Open<RewardViewController>(new RewardReveal(Earn(new Reward { Category = RewardCategory.Item, Type = "trophy_belt", ReceiverChar = "cat", Amount = 1 }), "test"), on: question).Forget();
        // The question ends before any game time passes, so the reward screen that was opened on
        // it is still loading.
        question.End();
        WaitFor<RewardViewController>();
    }

    private CollectedRewards Earn(params Reward[] rewards)
    {
        // Reading Account logs in the sample player if there is no account yet, so this has to
        // come before the caches are fetched.
        Assert.NotNull(Account);
        return Runtime.Get<MetagameRewardClient>().AddRewardsToCaches(Runtime.Get<MetagameCacheCollection>(), rewards);
    }
}
