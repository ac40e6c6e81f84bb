/*
 * Checks the screen on which watched ads lead along a road of rewards, and the mark at home that
 * points to it. The class plays both outside parties: as IAdsWrapper it ends each ad with the next
 * of _outcomes, and with Answer it stands in for the server, whose state is kept in three fields.
 * A test that starts from a certain count sets it in the account's data, calls Touch and waits, so
 * that the screen follows.
 */
using Engine.Ui;
using Game.Account.Characters;
using Game.Account.Rewards;
using Game.Account.Routes;
using Game.Metagame;
using Game.Platform.Ads;
using Game.Platform.Preferences;
using Game.Screens.Ads;
using Game.Screens.Home;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Tests.Ads;

public sealed class AdsRoadTests : ScreenTest, IAdsWrapper
{
    /// <summary>
    /// Used up in this order, one for each ad shown, so the third ad is the one left early.
    /// </summary>
    private readonly Queue<AdOutcome> _outcomes = new([AdOutcome.Watched, AdOutcome.Watched, AdOutcome.ClosedEarly, AdOutcome.Watched]);

    /// <summary>The server's side: whether an ad has begun and how many were watched.</summary>
    private bool _isWatching;
    private int _watched;
    /// <summary>
    /// Repeated to a client that asks again without a new ad, so a lost answer can be fetched
    /// without counting twice.
    /// </summary>
    private WatchAdAnswer? _last;

    public AdsRoadTests()
    {
        Runtime.Set<IAdsWrapper>(this);
        Answer("metagame.adsHandler.startWatchingAd", _ =>
        {
            _isWatching = true;
            return new DefaultAnswer();
        });
        Answer("metagame.adsHandler.getPlayerAdsInfo", _ => new PlayerAdsInfo { AmountOfWatchedAds = _watched, LastTimeWatchedAd = (ulong)Runtime.Get<MetagameCacheCollection>().Clock.Now() });
        // Counts an ad only if one has begun, and ends it. Asked again, it gives the last answer,
        // or fails if there was none.
        Answer("metagame.adsHandler.watchAd", _ =>
        {
            if (!_isWatching)
                return _last ?? throw new RequestException(QuenzaCodes.PreconditionFailed);

            _isWatching = false;
            return _last = new WatchAdAnswer
            {
                AmountOfWatchedAds = ++_watched,
                AdsRewardRoadStartsAt = Runtime.Get<MetagameCacheCollection>().AdsCache.ActiveRoad!.StartsAt,
                Rewards = { new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 100 } },
            };
        });
    }

    [Fact]
    public void The_mark_at_home_goes_once_the_player_has_seen_the_rewards_of_the_day()
    {
        PlayerPreferences.NumberOfMatchesPlayed = 50;
        var home = Open<MainMenuController>();
        Wait(1);
        Assert.True(home.HasAdNews);
        Runtime.Get<Screens>().Open<AdsPopupViewController>();
        Wait(1);
        On<AdsPopupViewController>();
        GoBack();
        Wait(1);
        Assert.False(home.HasAdNews);
        // A whole day later there are new rewards to see, and the mark returns.
        Wait(24 * 3600);
        Assert.True(home.HasAdNews);
    }

    [Fact]
    public void Each_ad_that_was_watched_to_its_end_brings_its_reward_once()
    {
        var road = Open<AdsPopupViewController>();
        var (gold, before) = (Account.Wallet.Gold, _watched = 0);
        // Sets the account's count to the server's, which the line above has put back to 0.
        Account.Ads.Data.AmountOfWatchedAds = before;
        Account.Ads.Touch();
        Wait(0.1);
        for (var i = 0; i < 3; i++)
            Tap("Watch");

        See("Watch the ad to the end to get your reward.");
        // Two of the three ads paid 100 each. Reached is an index from 0, hence the 1 added here
        // and in other tests.
        Assert.Equal((gold + 200, 2), (Account.Wallet.Gold, road.Reached + 1));

        // The program ended during the last ad, which the server still counts.
        _isWatching = PlayerPreferences.HasPendingAdsReward = true;
        GoBack();
        Runtime.Get<Screens>().Open<AdsPopupViewController>();
        Wait(1);
        // Opening the screen claims the pending reward without showing an ad, and then clears the
        // mark for it.
        Assert.Equal((gold + 300, false), (Account.Wallet.Gold, PlayerPreferences.HasPendingAdsReward));
        GoBack();
        Runtime.Get<Screens>().Open<AdsPopupViewController>();
        Wait(1);
        // With nothing pending, opening the screen once more must not pay again.
        Assert.Equal((gold + 300, 3), (Account.Wallet.Gold, Account.Ads.Data.AmountOfWatchedAds));
    }

    [Fact]
    public void A_step_is_ticked_when_the_bar_has_reached_it()
    {
        var road = Open<AdsPopupViewController>();
        (_watched, Account.Ads.Data.AmountOfWatchedAds) = (2, 2);
        Account.Ads.Touch();
        Wait(0.1);
        // Clicks the button itself, so that only the short wait below passes before the bar is
        // looked at.
        Buttons.Single(static button => button.GetComponentsInChildren<Text>().Any(static text => text.Value == "Watch")).Click();
        Wait(0.1);
        // The third step counts as reached at once, but its tick waits for the bar, which is still
        // on its way.
        Assert.Equal((3, true, false), (road.Reached + 1, road.Steps[1].IsDone, road.Steps[2].IsDone));
        Wait(0.6);
        Assert.True(road.Steps[2].IsDone);
    }

    [Fact]
    public void A_long_road_opens_where_the_player_is()
    {
        Assert.NotNull(Account);
        var rewards = Runtime.Get<MetagameCacheCollection>().AdsCache.ActiveRoad!.Spec.AdsRewards;
        // Put in at the front, so the road's own rewards stay at its end.
        while (rewards.Count < 12)
            rewards.Insert(0, new AdsReward { Reward = new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 100 } });

        var road = Open<AdsPopupViewController>();
        Account.Ads.Data.AmountOfWatchedAds = 8;
        Account.Ads.Touch();
        Wait(1);
        // Next is an index too, while the row shows its number counted from 1.
        Assert.Contains(Rows("road"), row => row.EndsWith($"{road.Next + 1}", StringComparison.Ordinal));
    }

    [Fact]
    public void Who_has_all_animals_is_promised_the_gems_that_replace_a_new_one()
    {
        var road = Open<AdsPopupViewController>();
        var chances = Make<GambleChestContent>();
        chances.Rewards = road.Steps[^1].Pool;
        // Makes sure that a new animal can be won at first; otherwise its absence below would
        // prove nothing.
        Assert.Contains(chances.Chances, static chance => chance.Reward.IsNewCharacter);
        foreach (var animal in Account.Config.CharacterConfig.Chars.Select(static animal => animal.Id).ToArray())
            CharacterRules.Earn(Account, animal, 1);

        Assert.DoesNotContain(chances.Chances, static chance => chance.Reward.IsNewCharacter);
        Assert.True(Assert.Single(Runtime.Get<MetagameCacheCollection>().AdsCache.TooltipRewards).IsHardCurrency);
    }

    [Fact]
    public void A_reward_that_no_answer_has_brought_is_asked_for_again()
    {
        Open<AdsPopupViewController>();
        Answer("metagame.adsHandler.watchAd", static _ => throw new RequestException(QuenzaCodes.Timeout));
        Tap("Watch");
        // The ad was watched but the server's answer is missing, so the claim is remembered.
        Assert.True(PlayerPreferences.HasPendingAdsReward);
        Answer("metagame.adsHandler.watchAd", static _ => throw new RequestException(QuenzaCodes.PreconditionFailed));
        Tap("Watch");
        // The second tap only repeated the claim: three of four outcomes are left, so one ad was
        // shown. A refusal is final and drops the claim, unlike a timeout.
        Assert.Equal((false, 3), (PlayerPreferences.HasPendingAdsReward, _outcomes.Count));
        GoBack();
        Assert.IsNotType<AdsPopupViewController>(Top);
    }

    bool IAdsWrapper.IsReady(AdPlacement placement) => true;

    /// <summary>
    /// The ad is over as soon as it is shown. With no outcome left, Dequeue throws, so a test
    /// cannot show more than four.
    /// </summary>
    Task<AdOutcome> IAdsWrapper.Show(AdPlacement placement) => Task.FromResult(_outcomes.Dequeue());
}
