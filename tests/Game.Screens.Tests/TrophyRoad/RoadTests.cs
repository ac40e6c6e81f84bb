/*
 * Plays through the progression screen, with its roads of leagues and of single animals, and
 * checks the texts, the screen on top and the account data that result. A test usually fills the
 * account with samples, sets trophies and claimed marks by hand, registers what the claim route
 * answers, and only then opens the screen, which has to find all this in place. Taps go by visible
 * text or by element name, and the waits between them let animations and refreshes run before the
 * next check. Marks are trophy counts: a reward is due when its place lies above the mark and
 * within the trophies won.
 */
using System.Numerics;
using Engine.Rendering;
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Routes;
using Game.Metagame;
using Game.Screens.Home;
using Game.Screens.Leagues;
using Game.Screens.Matches;
using Game.Screens.Navigation;
using Game.Screens.Prestige;
using Game.Screens.Rewards;
using Game.Screens.Shop;
using Game.Screens.TrophyRoad;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.TrophyRoad;

public sealed class RoadTests : ScreenTest
{
    /// <summary>
    /// Rewards on the road of leagues and on the roads of animals are claimed through this same
    /// route, so a test has to register an answer for it before it taps a reward.
    /// </summary>
    private const string Claim = "metagame.trophyRoadHandler.claimReward";

    private MetagameCacheCollection Caches => Runtime.Get<MetagameCacheCollection>();

    [Fact]
    public void Rewards_are_fetched_one_after_the_other()
    {
        Answer(Claim, static _ => new PurchaseAnswer());
        RoadSamples.Furnish(Account);
        // With a best of 410, the road holds three cases at once: "+4" is out of reach, the silver
        // chest is reached but has an unclaimed reward before it, and "+200" is next in turn.
        Account.Player.Data.SeasonMaxTrophies = 410;
        Open<ProgressionViewController>(Account);
        Tap("+4");
        See("Win more trophies to get here.");
        Wait(5);
        Tap("Silver chest");
        See("First take the reward before this one.");
        Wait(5);
        See("2,480", "350");

        // The same reward is tapped twice in a row. The second tap must neither bring the message
        // about a reward already owned nor pay again: 2,480 + 200 = 2,680. The answer above holds
        // no rewards, so the 200 cannot come from it.
        Tap("+200");
        Tap("+200");
        Assert.DoesNotContain("You already have this one.", Texts);
        Wait(4);
        See("2,680");
        Assert.Equal(330u, Account.Player.Data.TrophyRoadClaimed);
    }

    [Fact]
    public void Tokens_that_bring_a_new_animal_bear_its_name()
    {
        CharacterRules.Earn(Account, "cat", 1);
        Open<ProgressionViewController>(Account);
        See("Frog");
        // Once the frog is owned, its tokens bring nobody new, so the label changes from the name
        // to the plain amount.
        CharacterRules.Earn(Account, "frog", 1);
        Wait(0.1);
        Assert.DoesNotContain("Frog", Texts);
        See("+10");
        // Moving the mark to 90 brings the name back although the frog is owned by now, so the
        // label depends on the mark as well as on ownership.
        Account.Player.Data.TrophyRoadClaimed = 90;
        Account.Player.Touch();
        Wait(0.1);
        See("Frog");
    }

    /// <summary>In upright windows, the heading fills nearly the whole width. Its badge lies half beside it.</summary>
    [Fact]
    public void The_badge_of_a_league_is_whole_in_upright_windows()
    {
        Runtime.Get<Screen>().Resize(1080, 1920);
        RoadSamples.Furnish(Account);
        Open<ProgressionViewController>(Account);
        Wait(3);
        // Single fails unless exactly one heading is faded in, hence the wait before it. A left
        // edge below 0 would mean that the badge is cut off by the window.
        var badge = CanvasPoints.AreaOf(Runtime.Scenes.FindAll<LeagueHeaderView>().Single(static heading => heading.GetComponent<CanvasGroup>() is { Alpha: > 0.9f }).GetComponentInChildren<LeagueBadgeView>()!.RectTransform);
        Assert.True(badge.Min.X >= 0, $"{badge.Min.X}");
    }

    [Fact]
    public void Where_a_road_ends_a_sign_leads_to_the_animal_for_which_something_waits()
    {
        RoadSamples.Furnish(Account);
        (Account.Player.Data.Trophies, Account.Player.Data.TrophyRoadClaimed) = (9500, 9500);
        Account.Player.Touch();
        var screen = Open<ProgressionViewController>(new ProgressWish(ProgressionTabType.Leagues));
        Wait(5);
        // The expected animal is read before the click, as the first of those with rewards to
        // collect. The sign must open the mastery tab on just that one.
        var next = Caches.InventoryCache.GetAllRewardsToCollect()[0];
        Runtime.Scenes.FindAll<RoadSign>().Single(static sign => sign.IsActiveAndEnabled).Click();
        Wait(0.5);
        Assert.Equal((ProgressionTabType.Mastery, next), (screen.Tabs.Selected, screen.Shown));
    }

    /// <summary>
    /// At 120 trophies with the mark at 20, the rewards at 50 and at 100 are both due. The tap on
    /// "+5" takes the one at 50. Skipping the celebration by hand takes the one at 100 too, while a
    /// celebration that ends by itself leaves the mark at 50.
    /// </summary>
    [Theory]
    [InlineData(true, 100u)]
    [InlineData(false, 50u)]
    public void Who_taps_his_tokens_away_gets_the_next_reward_as_well(bool isTapped, uint claimed)
    {
        RoadSamples.Furnish(Account);
        var penguin = CharacterRules.Find(Account, "penguin")!;
        (penguin.Trophies, penguin.TrophyRoadScore) = (120, 20);
        Answer(Claim, static _ => new PurchaseAnswer { Rewards = { new Reward { Category = RewardCategory.Character, Type = "cat", Amount = 5 } } });
        Open<ProgressionViewController>(Account, new ProgressWish(ProgressionTabType.Mastery, "penguin"));
        Tap("+5");
        On<TokenCelebrationViewController>();
        if (isTapped)
            Tap("skip");

        Assert.True(Comes(() => Top is ProgressionViewController));
        Wait(1);
        Assert.Equal(claimed, penguin.TrophyRoadScore);
    }

    [Fact]
    public void Tokens_that_arrive_after_a_match_has_begun_do_not_cover_it()
    {
        RoadSamples.Furnish(Account);
        var penguin = CharacterRules.Find(Account, "penguin")!;
        (penguin.Trophies, penguin.TrophyRoadScore) = (95, 20);
        // The unfinished task holds the claim open, so the test decides when the reply comes: only
        // after the match screen has been presented.
        var answer = new TaskCompletionSource<IMessage>();
        Answer(Claim, answer.Task);
        Open<ProgressionViewController>(Account, new ProgressWish(ProgressionTabType.Mastery, "penguin"));
        Tap("+5");
        Runtime.Get<SceneWireframe>().PresentGameplay(new MatchmakingViewController());
        answer.SetResult(new PurchaseAnswer { Rewards = { new Reward { Category = RewardCategory.Character, Type = "cat", Amount = 5 } } });
        Wait(1);
        On<MatchmakingViewController>();
    }

    [Fact]
    public void What_the_server_refuses_still_waits()
    {
        RoadSamples.Furnish(Account);
        // The cat's tokens are counted before the first claim, so that the last check shows a
        // single grant of 5 and nothing from the refused attempt.
        var (penguin, before) = (CharacterRules.Find(Account, "penguin")!, CharacterRules.Find(Account, "cat")!.Amount);
        (penguin.Trophies, penguin.TrophyRoadScore) = (95, 20);
        Answer(Claim, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed));
        Open<ProgressionViewController>(Account, new ProgressWish(ProgressionTabType.Mastery, "penguin"));
        Tap("+5");
        On<ProgressionViewController>();
        // After the refusal the mark has to be 20, or the reward at 50 could not be claimed again
        // below.
        Assert.Equal(20u, penguin.TrophyRoadScore);

        Answer(Claim, static _ => new PurchaseAnswer { Rewards = { new Reward { Category = RewardCategory.Character, Type = "cat", Amount = 5 } } });
        Tap("+5");
        On<TokenCelebrationViewController>();
        Assert.Equal((50u, before + 5), (penguin.TrophyRoadScore, CharacterRules.Find(Account, "cat")!.Amount));
    }

    [Fact]
    public void Won_trophies_run_along_the_road_once()
    {
        // The road is visited once before the win, so that the next visit has an older count to
        // start from.
        Open<ProgressionViewController>();
        GoBack();
        Caches.PlayerCache.UpdateTrophiesAndLeague(40);
        Open<ProgressionViewController>(Account);
        // The sample account has 347 trophies and wins 40. The new total of 387 must not stand
        // there at once, because the count first has to run up to it.
        Assert.DoesNotContain("387", Texts);
        Wait(3);
        See("387");
        // The run uses up the difference. If it stayed at 40, the next visit would play the same
        // run again.
        Assert.Equal(0, Caches.PlayerCache.LastTrophiesDelta);
    }

    [Fact]
    public void Won_trophies_run_along_the_road_also_if_the_player_comes_to_it_later()
    {
        Open<ProgressionViewController>();
        GoBack();
        Caches.PlayerCache.UpdateTrophiesAndLeague(40);
        // The screen opens on the other tab, so the run has to stay pending until the road of
        // leagues is really shown.
        Open<ProgressionViewController>(Account, new ProgressWish(ProgressionTabType.Mastery));
        Tap("Leagues");
        Wait(3);
        See("387");
    }

    [Fact]
    public void A_new_title_is_celebrated_once_on_the_road_of_its_animal()
    {
        RoadSamples.Furnish(Account);
        // The fox is kept under the id "cat".
        var fox = CharacterRules.Find(Account, "cat")!;
        (fox.Trophies, fox.PrestigeTitle) = (1010, PrestigeTitle.GrandMaster1);
        Open<ProgressionViewController>(Account, new ProgressWish(ProgressionTabType.Mastery));
        On<NewPrestigeTitleAnimationViewController>();
        Wait(3);

        // If the game is closed now, the celebration comes again next time.
        Assert.True(Caches.InventoryCache.HasReachedNewPrestigeTitle());
        // Closing the celebration marks the title as seen, so changing the tabs there and back
        // must not bring it up again.
        GoBack();
        On<ProgressionViewController>();
        Tap("Leagues");
        Tap("Mastery");
        On<ProgressionViewController>();
    }

    [Fact]
    public void Every_animal_has_a_road_of_its_own()
    {
        Open<ProgressionViewController>();
        Tap("62");
        See("Gorilla", "START");
        // Jumps without animation to the fifth item from the end, to bring the high titles into
        // view before one is tapped by its name.
        Find<List>("road").JumpTo(Find<List>("road").Items[^5]!, seconds: 0);
        Wait(0.5);
        Tap("Grand Master III");
        On<PrestigeInfoPopupViewController>();
        See("Grand Master III", "1,500");
        Tap("previous");
        See("Grand Master II", "1,250");
        GoBack();
        Tap("Leagues");
        Tap("347");
        See("+4", "30");
        Tap("League 3");
        On<TrophyRoadLeagueInfoPopupViewController>();
        Tap("previous");
        See("League 2");
    }

    [Fact]
    public void Only_the_league_that_is_named_explains_itself()
    {
        var screen = Runtime.Get<Screen>();
        screen.Resize(1080, 1920);
        Open<ProgressionViewController>();
        Wait(3);
        var names = Runtime.Scenes.FindAll<LeagueHeaderView>().ToDictionary(static name => name.SceneObject, static name => name.GetComponent<CanvasGroup>()!.Alpha);
        var (height, hits) = (Finger.CenterOf(Runtime.Scenes.FindAll<LeagueHeaderView>().First()).Y, new List<PointerHit>());
        // Probes the height of the headings every 20 pixels. In a window 1080 wide these are 54
        // points, from x = 1 to x = 1061.
        for (var x = 1; x < screen.Width; x += 20)
        {
            Runtime.Get<EventSystem>().FindAll(new(x, height), hits);
            // Objects that are no headings count as 1 and pass. A heading with an alpha below 0.2
            // can hardly be seen, so a tap must not reach it and explain a league that nobody
            // reads there.
            Assert.DoesNotContain(hits, hit => names.GetValueOrDefault(hit.SceneObject!, 1) < 0.2f);
        }
    }

    [Fact]
    public void Friends_stand_on_the_roads_as_soon_as_the_server_has_told_of_them()
    {
        // The two numbers differ on purpose: the road of leagues has to use the score of 30, and
        // the cat's road the 33 listed for that animal.
        Answer("metagame.friendHandler.getRelationships", static _ => new GetRelationshipsResponse
        {
            Friends = { new FriendProfile { Id = "bo", Name = "Bo", Score = 30, ActiveChar = "gorilla", CharScores = { ["cat"] = 33 } } },
        });
        Open<MainMenuController>();
        Tap("league");
        Greet("Bo has 30 trophies here.");
        Tap("Mastery");
        Greet("Bo has 33 trophies here.");

        void Greet(string text)
        {
            Wait(1);
            new Finger(Runtime).Tap(Runtime.Scenes.FindAll<RoadFriendView>().First(static friend => friend.IsActiveAndEnabled));
            Wait(0.5);
            See(text);
            Wait(5);
        }
    }

    [Fact]
    public void A_league_tells_of_its_chests_one_at_a_time_and_where_one_can_be_early()
    {
        RoadSamples.Furnish(Account);
        Account.Config.CharacterConfig.GetConfigForId("panda")!.OffersOnly = ulong.MaxValue;
        Open<MainMenuController>(Account);
        Tap("league");
        Tap("League 3");

        // A chest that is partly out of sight is scrolled into the list's area first.
        var (list, chest) = (Find<List>("Amethyst chest"), Find<LeagueChestInfoCell>("Amethyst chest"));
        Tap("Amethyst chest");
        Assert.True(list.Scroller.ScrollPosition > 0);
        See("840-1,064");
        Span<Vector3> corners = stackalloc Vector3[4];
        Find<RectTransform>("balloon").GetWorldCorners(corners);
        // The corner is a point in the world, so the canvas camera turns it into pixels before it
        // is compared.
        Assert.InRange(chest.GetComponentInParent<Canvas>()!.Camera!.WorldToScreenPoint(corners[0]).Y, 0, 500);

        // A second tap on the same chest closes the tooltip.
        new Finger(Runtime).Tap(chest);
        Wait(1);
        Assert.DoesNotContain("840-1,064", Texts);

        Tap("Snow boots");
        See("You have 10% more grip on ice.");
        // The cell is tapped directly to close its balloon before the next button is used.
        new Finger(Runtime).Tap(Find<LeagueItemCell>("Snow boots"));
        Wait(1);

        Tap("early");
        On<ShopViewController>();
    }
}
