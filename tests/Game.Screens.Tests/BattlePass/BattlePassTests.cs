/*
 * Plays through the battle pass screens: the reward road, the missions page and the popups that
 * sell tiers, gems and the premium pass. A test scripts server routes with Answer, adjusts the
 * account, opens a screen and then alternates taps with Wait, which moves the game's time on. It
 * checks both the visible texts and the account, since animations let the two differ for a while.
 * Account changes that the first view depends on come before Open, while those made afterwards
 * test how an open page reacts. The class also serves as an analytics logger for the test about
 * reports.
 */
using Engine.Ui;
using Game.Account.BattlePass;
using Game.Account.Missions;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Metagame;
using Game.Platform.Reporting;
using Game.Screens.BattlePass;
using Game.Screens.Home;
using Game.Screens.Missions;
using Game.Screens.Shop;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.BattlePass;

public sealed class BattlePassTests : ScreenTest, IAnalyticsLogger
{
    /// <summary>
    /// In seconds, the unit in which the missions' Expiration is moved on below.
    /// </summary>
    private const int Day = 24 * 60 * 60;
    private const string ClaimFree = "metagame.battlePassRoadHandler.claimFreeBattlePassRoad";
    private const string ClaimMission = "metagame.missionHandler.claim";
    private const string Replace = "metagame.missionHandler.replaceMission";

    private readonly List<(string Visit, string Screen)> _reports = [];

    private MetagameCacheCollection Caches => Runtime.Get<MetagameCacheCollection>();
    /// <summary>
    /// Looked up anew at each use, so after BattlePassRoad.Replace it yields the new season's pass
    /// and not the old object.
    /// </summary>
    private PlayerBattlePass Pass => BattlePassRules.Find(Account)!;

    [Fact]
    public void A_reward_flies_to_the_wallet_once_however_often_one_taps()
    {
        var claims = 0;
        Answer(ClaimFree, _ =>
        {
            // Counts requests that reach the server, so a second tap that slipped through would
            // show as 2 even if the wallet looked right.
            claims++;
            return new ClaimBattlePassRoadAnswer { TierClaimed = Pass.Score, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 6 } } };
        });
        Open<BattlePassContainerViewController>();
        Wait(3);
        See("350");
        Tap("Collect");
        // This tap lands while the first reward is still on its way. The wallet must go from 350
        // to 356, not to 362.
        Tap("x90");
        Wait(4);
        See("356");
        Assert.Equal((1, Pass.Score), (claims, Pass.FreeClaimed));
    }

    [Fact]
    public void One_tap_fetches_all_gold_on_a_lane()
    {
        var claims = 0;
        Answer(ClaimFree, _ =>
        {
            claims++;
            // The tier is worked out when the request arrives, from what is claimed by then. One
            // answer covers one tier, so a single tap has to lead to a chain of requests that ends
            // when no open tier is left.
            var tier = BattlePassRules.FindOpenTier(Account, isPremium: false, Caches.Clock.Now())!;
            return new ClaimBattlePassRoadAnswer { TierClaimed = tier.ScoreRequired, Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 10 } } };
        });
        BattlePassSamples.Furnish(Account);
        // Puts the claim mark back to the start, so that several tiers at or below the score are
        // open at once.
        Pass.FreeClaimed = 0;
        Open<BattlePassContainerViewController>(Account);
        Wait(3);
        Tap("Collect");
        Wait(8);
        Assert.Null(BattlePassRules.FindOpenTier(Account, isPremium: false, Caches.Clock.Now()));
        // The expected number is taken from the road itself: one request for each free tier whose
        // required score has been reached.
        Assert.Equal(BattlePassRules.GetRoad(Account, isPremium: false).Count(tier => tier.ScoreRequired <= Pass.Score), claims);
    }

    [Fact]
    public void What_the_server_refuses_still_waits()
    {
        Answer(ClaimFree, static _ => throw new RequestException(QuenzaCodes.PreconditionFailed));
        Open<BattlePassContainerViewController>();
        Wait(3);
        Tap("Collect");
        Wait(1);
        // The button is back and the gems are unchanged, so the refused tier can be claimed again.
        // FreeClaimed staying at 125 shows that nothing was booked ahead of the answer.
        See("Collect", "350");
        Assert.Equal(125, Pass.FreeClaimed);
    }

    [Theory]
    [InlineData(true, "This battle pass is over. What it owes you is in the mail.")]
    [InlineData(false, "Your premium pass is over. What it owes you is in the mail.")]
    public void Rewards_that_go_from_the_road_before_the_players_eyes_are_in_the_mail(bool isNewSeason, string message)
    {
        BattlePassSamples.Furnish(Account);
        // The subscription ends 10 seconds from now in both cases. The first look at 3 seconds
        // comes before that and must find no message.
        Account.Subscription.Data.ExpiresAt = (ulong)Caches.Clock.Now() + 10;
        Open<BattlePassContainerViewController>(Account);
        Wait(3);
        Assert.DoesNotContain(message, Texts);
        // Copies the current pass and overrides its id and progress, so the page sees a different
        // season with the same road.
        if (isNewSeason)
            Account.BattlePassRoad.Replace(new DataBattlePassRoad { PlayerBattlePass = new PlayerBattlePass(Pass) { BattlePassId = "next", Score = 0, FreeClaimed = -1 } });

        // The new season must be noticed after half a second, at about 3.5 seconds, when the
        // subscription is still running. The other case waits 3 + 7 seconds to pass the 10-second
        // end.
        Wait(isNewSeason ? 0.5 : 7);
        See(message);
    }

    [Fact]
    public void Nobody_buys_tiers_after_the_end_of_the_season()
    {
        BattlePassSamples.Furnish(Account);
        // The popup opens with five seconds left and must close by itself when the six-second wait
        // has passed the end.
        Pass.EndsAt = (ulong)Caches.Clock.Now() + 5;
        Open<BattlePassPointPopupController>(Account);
        On<BattlePassPointPopupController>();
        Wait(6);
        Assert.IsNotType<BattlePassPointPopupController>(Top);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Points_of_a_mission_lead_to_the_next_reward(bool isOfYesterday)
    {
        Answer(ClaimMission, static _ => new PurchaseAnswer { Rewards = { new Reward { Category = RewardCategory.BattlePassPoints, Amount = 10 } } });
        BattlePassSamples.Furnish(Account);
        var today = MissionRules.GetToday(Account);
        // For the case of yesterday this empties today's missions, so the one "Collect" must
        // belong to an older mission. In the other case the filter matches nothing and the samples
        // stay as they are.
        foreach (var mission in Account.Missions.Data.Missions.Where(mission => isOfYesterday && mission.Day == today))
            mission.Score = 0;

        Open<BattlePassContainerViewController>(Account);
        Tap("Missions");
        See("186/200");
        Tap("Collect");
        Wait(4);
        // 186 points plus the mission's 10 make 196, still short of the tier at 200.
        See("196/200");
        Assert.DoesNotContain("Collect", Texts);
        Assert.Equal(196, Pass.Score);
    }

    [Fact]
    public void The_mission_that_completes_the_battle_pass_still_shows_its_points()
    {
        Answer(ClaimMission, static _ => new PurchaseAnswer { Rewards = { new Reward { Category = RewardCategory.BattlePassPoints, Amount = 10 } } });
        BattlePassSamples.Furnish(Account);
        // Five points below the last premium tier, so the 10 points of the mission go past the end
        // of the road, where there is no next tier to count towards.
        Pass.Score = Pass.PremiumRoad.Max(static tier => tier.ScoreRequired) - 5;
        Open<BattlePassContainerViewController>(Account);
        Tap("Missions");
        Wait(1);
        See("+10", "+20");
        Tap("Collect");
        Wait(4);
        See("+10", "+100");
    }

    [Fact]
    public void Missions_of_a_new_day_take_the_place_of_the_old_ones()
    {
        Open<BattlePassContainerViewController>();
        Tap("Missions");
        See("Today");
        // A copy, because it is to become the server's next answer. Changing the account's own
        // missions here would show the new day before the cache has asked for it.
        var missions = Account.Missions.Data.Clone();
        var today = missions.Missions.Max(static mission => mission.Day);
        // ToArray takes a snapshot, since the loop adds to the same list and would otherwise fail
        // while enumerating it.
        foreach (var mission in missions.Missions.ToArray())
        {
            mission.Expiration += Day;
            // Missions of earlier days just have their expiration moved; today's also get a
            // successor.
            if (mission.Day != today)
                continue;

            var next = mission.Clone();
            (next.Id, next.Day, next.Score, next.Type) = ($"next-{mission.Id}", today + 1, 0, "upgrade_chars");
            missions.Missions.Add(next);
        }

        Answer("metagame.missionHandler.getMissions", _ => new GetMissionsAnswer { DataMissions = missions });
        // Waits one second past the expiry of the cached missions, so that the page fetches the
        // new list without a tap.
        Wait(Caches.MissionsCache.TimeToExpire() + 1);
        // The new day's missions start at score 0, so a finished "3/3" may appear on the page of
        // yesterday but not on this one.
        Assert.DoesNotContain("3/3", Texts);
        Tap("Yesterday");
        See("3/3");

        // Yesterday's complete missions can still be claimed.
        Answer(ClaimMission, static _ => new PurchaseAnswer { Rewards = { new Reward { Category = RewardCategory.BattlePassPoints, Amount = 10 } } });
        Tap("Collect");
        Wait(1);
        Assert.Equal(196, Pass.Score);
    }

    [Fact]
    public void Another_season_brings_another_road_while_the_player_looks()
    {
        Open<BattlePassContainerViewController>();
        Wait(3);
        See("186", "x245");
        // Score is left unset, which in a protobuf message means 0; hence the "0" expected below.
        // The old road's x245 must be gone without the page being reopened.
        Account.BattlePassRoad.Replace(new DataBattlePassRoad
        {
            PlayerBattlePass = new PlayerBattlePass { BattlePassId = "next", FreeRoad = { Tier(10, 77) }, PremiumRoad = { Tier(10, 88) } },
        });
        Wait(1);
        See("x77", "x88", "0");
        Assert.DoesNotContain("x245", Texts);

        static PlayerBattlePassPoint Tier(int points, uint gold) =>
            new() { ScoreRequired = points, Rewards = new RewardList { Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = gold } } } };
    }

    [Fact]
    public void The_premium_pass_opens_the_other_lane()
    {
        Open<BattlePassContainerViewController>();
        Wait(3);
        // Exactly one "Collect" proves that the premium lane offers nothing before it is unlocked.
        Assert.Single(Texts, "Collect");
        Tap("Get premium");
        On<PremiumPassPopupViewController>();
        See("7-day premium pass");
        GoBack();
        // An end so far off that the subscription cannot run out during the test.
        Account.Subscription.Replace(new Subscription { IsFeatureActive = true, ExpiresAt = ulong.MaxValue / 4 });
        Wait(1);
        Assert.False(Shows("premium"));

        // The premium road begins far from the player's place on the free one, and the page scrolls there.
        See("Collect", "Tier 1");
        // Confirms the premise of the scrolling check: the first open premium tier is the very
        // first on that road.
        Assert.Equal(0, BattlePassRules.GetRoad(Account, isPremium: true).ToList().FindIndex(tier => tier.ScoreRequired == BattlePassRules.FindOpenTier(Account, isPremium: true, Caches.Clock.Now())!.ScoreRequired));
    }

    [Fact]
    public void A_new_animal_on_the_road_is_not_called_tokens()
    {
        BattlePassSamples.Furnish(Account);
        // Reads the caption from the view model without opening a screen. The pattern skips tiers
        // with no premium prize, and Single demands exactly one new character on the road.
        Assert.Equal("New animal", new BattlePassRoadViewModel().Tiers.Select(static tier => tier.Premium).Single(static prize => prize is { Reward: { IsNewCharacter: true } })!.Caption);
    }

    [Fact]
    public void Gems_with_and_without_a_pass_show_their_own_price()
    {
        BattlePassSamples.Furnish(Account);
        // Sets the price of the gems alone, in hundredths: 1200 is shown as 12元. The bundle's 18元
        // must not stay on display after the switch.
        Account.Config.Source.ConfigStore.Refund.Map["thicket.gems_medium"] = 1200;
        Open<PremiumPassBundlePopupViewController>(Account);
        See("18元");
        Tap("gems");
        See("12元");
    }

    [Fact]
    public void Another_mission_costs_what_the_player_has_seen()
    {
        ReplaceMissionArgs? asked = null;
        Answer(Replace, args =>
        {
            asked = (ReplaceMissionArgs)args;
            return new ReplaceMissionAnswer { Missions = { Account.Missions.Data.Missions.Clone() } };
        });
        BattlePassSamples.Furnish(Account);
        Account.Subscription.Replace(new Subscription { IsFeatureActive = true, ExpiresAt = ulong.MaxValue / 4 });
        // One replacement has already been made. The next costs 10 gems, which takes 350 down to
        // 340 and the count from 1 to 2.
        Account.Missions.Data.MissionReplacesCount = 1;
        Open<BattlePassContainerViewController>(Account);
        Tap("Missions");
        Tap("Replace");
        On<ReplaceMissionsPopupViewController>();
        Tap("10");
        Wait(1);
        On<BattlePassContainerViewController>();
        Assert.Equal((10, 340, 2u), (asked!.GemsCost, Caches.PlayerCache.Gems, Account.Missions.Data.MissionReplacesCount));
    }

    [Fact]
    public void Tiers_are_bought_as_far_as_one_likes()
    {
        var bought = 0;
        Answer("metagame.battlePassRoadHandler.purchaseBattlePassPoints", args =>
        {
            bought = ((PurchaseBattlePassPointsArgs)args).Amount;
            return new DefaultAnswer();
        });
        Open<BattlePassContainerViewController>();
        Wait(3);
        Tap("Buy tiers");
        // The popup starts with one tier, up to tier 9. Two taps on "more" add tiers 10 and 11,
        // which makes three.
        See("Reach tier 9", "12");
        Tap("more");
        Tap("more");
        See("Reach tier 11", "3 tiers");
        Tap("buy");
        Wait(1);
        On<BattlePassContainerViewController>();
        // The request carries points and not tiers: from 186 to the 255 of tier 11 are 69.
        Assert.Equal((255 - 186, 255), (bought, Pass.Score));

        // The animation shows the player on the way to the bought tier, and then the next tiers.
        Assert.Single(Texts, "255");
        Wait(3);
        Assert.Equal(2, Texts.Count(static text => text == "255"));
        See("Tier 20", "Buy tiers");
    }

    [Fact]
    public void Taps_beside_the_missions_do_not_reach_the_home_screen_below()
    {
        Open<MainMenuController>();
        // Found while the home screen is on top, because the finger below must aim at the place of
        // this button once the missions cover it.
        var shop = Find<Button>("shop");
        Runtime.Get<Screens>().Open<BattlePassContainerViewController>().Forget();
        Wait(1);
        Tap("Missions");
        new Finger(Runtime).Tap(shop);
        Wait(1);
        On<BattlePassContainerViewController>();
    }

    [Fact]
    public void Tiers_that_come_late_do_not_close_the_page_of_the_premium_pass()
    {
        // Holds the server's answer back until SetResult, so that the player can open another page
        // while the purchase is still under way.
        var answer = new TaskCompletionSource<IMessage>();
        Answer("metagame.battlePassRoadHandler.purchaseBattlePassPoints", answer.Task);
        Open<BattlePassContainerViewController>();
        Wait(3);
        Tap("Buy tiers");
        Tap("buy");
        Tap("premium");
        answer.SetResult(new DefaultAnswer());
        // The late answer has now been handled. It may close the popup from which the tiers were
        // bought, but not the premium page that has opened since.
        Wait(1);
        On<PremiumPassPopupViewController>();
        GoBack();
        On<BattlePassContainerViewController>();
    }

    [Fact]
    public void Whoever_lacks_gems_for_tiers_is_offered_them_and_then_has_the_tiers()
    {
        var bought = 0;
        Answer("metagame.battlePassRoadHandler.purchaseBattlePassPoints", args =>
        {
            bought++;
            return new DefaultAnswer();
        });
        Open<BattlePassContainerViewController>();
        Wait(3);
        // Leaves 5 of the 350 gems, too few for three tiers, so "buy" must lead to the gem offer
        // without a request to the server.
        Account.Wallet.SpendGems(345);
        Tap("Buy tiers");
        Tap("more");
        Tap("more");
        Tap("buy");
        On<OfferCurrencyPopupViewController>();
        Assert.Equal((0, 186), (bought, Pass.Score));

        Account.Wallet.EarnGems(100);
        // Closing the offer with enough gems in hand resumes the purchase by itself; "buy" is not
        // tapped a second time, and exactly one request goes out.
        GoBack();
        Wait(1);
        On<BattlePassContainerViewController>();
        Assert.Equal((1, 255), (bought, Pass.Score));
    }

    [Fact]
    public void Reports_tell_the_visits_to_each_page_apart()
    {
        Runtime.Get<GameAnalytics>().AddLogger(this);
        Open<BattlePassContainerViewController>();
        Wait(3);
        Tap("Buy tiers");
        GoBack();
        Tap("Missions");
        Tap("Yesterday");
        GoBack();
        // GroupBy keeps the order in which the visits first appear. The tier popup shares the
        // visit of the road it was opened from, while the missions page has a visit of its own.
        Assert.Equal(["BATTLE_PASS_CONTAINER", "BATTLE_PASS_ROAD BATTLE_PASS_POINT_POPUP_CONTROLLER", "MISSIONS"], _reports.GroupBy(static report => report.Visit, static report => report.Screen).Select(static visit => string.Join(' ', visit.Distinct())));
        Assert.DoesNotContain(_reports, static report => report.Visit == $"{Guid.Empty}");
    }

    /// <summary>
    /// Keeps the interface events alone, as pairs of visit and screen. The lookups throw if such an
    /// event lacks either parameter, so a missing id fails the test.
    /// </summary>
    void IAnalyticsLogger.LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (eventId.StartsWith("Interface_", StringComparison.Ordinal))
            _reports.Add((parameters["InteractionId"], parameters["ScreenName"]));
    }
}
