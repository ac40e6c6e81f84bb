/*
 * Drives the lucky spin screen from the tap on Spin to the prize in the wallet, with the test
 * object itself registered as the ad provider. The constructor scripts the two server routes, so a
 * test starts with a prize of 10 gems ready and overrides what it needs. Show reads _outcome at
 * the moment of the call, and Wait moves the game's time on between taps. Answers and outcome must
 * therefore be set before the tap that uses them.
 */
using Engine.Ui;
using Game.Account.Routes;
using Game.Metagame;
using Game.Platform.Ads;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Ads;
using Game.Screens.Rewards;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Google.Protobuf;
using Protos;

namespace Game.Screens.Tests.Ads;

public sealed class LuckySpinTests : ScreenTest, IAdsWrapper
{
    private const string ApplyLuckySpin = "metagame.adsHandler.applyLuckySpin";
    /// <summary>
    /// Counted from zero, so 3 is the fourth place. The scripted answer carries this index, and the
    /// wheel must name the same one as its winner.
    /// </summary>
    private const int Fourth = 3;

    private AdOutcome _outcome = AdOutcome.Watched;

    public LuckySpinTests()
    {
        Runtime.Set<IAdsWrapper>(this);
        Answer("metagame.adsHandler.startWatchingAd", static _ => new DefaultAnswer());
        Pay(new Reward { Category = RewardCategory.Currency, Type = "hard", Amount = 10 });
    }

    private AdsSystem Ads => Runtime.Get<AdsSystem>();

    [Fact]
    public void The_wheel_stops_at_the_prize_which_the_wallet_shows_once_it_is_taken()
    {
        var reports = new Platform.Tests.RemoteSettings.RecordedAnalytics();
        Runtime.Get<GameAnalytics>().AddLogger(reports);
        Open<AdsLuckySpinViewController>();
        var gems = Account.Wallet.Gems;
        Tap("Spin");
        Wait(2);
        GoBack();
        // The prize is booked before it is shown: starting from 350 gems, the account would hold
        // 360 here while the screen still reads 350. Going back in mid-spin must not lose the
        // prize or reveal it early.
        Assert.Equal((gems + 10, true), (Account.Wallet.Gems, Ads.IsWaitingReward));
        See($"{gems}");
        Assert.DoesNotContain($"{gems + 10}", Texts);

        Wait(4);
        Assert.Equal(Fourth, Runtime.Scenes.FindAll<PrizeWheel>().Single().Winner?.Index);
        GoBack();
        On<AdsLuckySpinViewController>();
        Tap("Take it");
        Wait(3);
        See($"{gems + 10}");
        Assert.False(Ads.IsWaitingReward);
        Assert.IsNotType<AdsLuckySpinViewController>(Top);

        // The reports of the visit have the same interaction in common.
        string[] visit = ["LuckySpinPopUp_Show", "AttemptedToShowAds", "PlayerWatchedAd"];
        var told = reports.Events.Select(static text => text.Split(' ')).Where(words => visit.Contains(words[0])).ToArray();
        Assert.Equal(visit, told.Select(static words => words[0]));
        // Takes the first word of a report that parses as a GUID, and First throws if there is
        // none. One distinct value must remain for the three reports.
        Assert.Single(told.Select(static words => words.First(static word => Guid.TryParse(word, out _))).Distinct());
    }

    [Fact]
    public void Other_prizes_are_shown_before_the_wheel_goes()
    {
        Pay(new Reward { Category = RewardCategory.Character, Type = "lion", Amount = 5 });
        Open<AdsLuckySpinViewController>();
        Tap("Spin");
        Wait(6);
        Tap("Take it");
        WaitFor<RewardViewController>();
        Assert.False(Ads.IsWaitingReward);
    }

    [Fact]
    public void An_ad_that_was_left_early_brings_no_spin()
    {
        // Were the prize asked for after an unfinished ad, this handler would throw instead of
        // paying.
        Answer(ApplyLuckySpin, static _ => throw new InvalidOperationException());
        _outcome = AdOutcome.ClosedEarly;
        Open<AdsLuckySpinViewController>();
        Tap("Spin");
        See("Watch the ad to the end to get your reward.");
        Assert.Equal((false, false), (PlayerPreferences.HasPendingLuckySpinReward, Ads.IsWaitingReward));
        GoBack();
        Assert.IsNotType<AdsLuckySpinViewController>(Top);
    }

    [Theory]
    [InlineData(QuenzaCodes.Timeout)]
    [InlineData(QuenzaCodes.Maintenance)]
    public void A_prize_that_no_answer_has_brought_comes_without_another_ad(string code)
    {
        Answer(ApplyLuckySpin, _ => throw new RequestException(code));
        Open<AdsLuckySpinViewController>();
        Tap("Spin");
        Assert.True(PlayerPreferences.HasPendingLuckySpinReward);
        GoBack();

        // From now on an ad earns nothing, so the x80 below can come just from the prize that the
        // pending flag has kept.
        _outcome = AdOutcome.Failed;
        Pay(new Reward { Category = RewardCategory.Currency, Type = "soft", Amount = 80 });
        Runtime.Get<Screens>().Open<AdsLuckySpinViewController>().Forget();
        Wait(6);
        See("x80");
        Assert.False(PlayerPreferences.HasPendingLuckySpinReward);
        Tap("Take it");
    }

    [Fact]
    public void An_ad_of_whose_beginning_the_server_has_not_heard_counts_a_little_later()
    {
        var words = 0;
        Answer("metagame.adsHandler.startWatchingAd", _ => ++words == 1 ? throw new RequestException(QuenzaCodes.Timeout) : new DefaultAnswer());
        Open<AdsLuckySpinViewController>();
        var gems = Account.Wallet.Gems;
        Tap("Spin");
        Wait(7);
        // Seven seconds after the tap the beginning of the ad has been reported a second time, but
        // nothing is paid yet. The gems follow within the next seven seconds.
        Assert.Equal((2, gems), (words, Account.Wallet.Gems));
        Wait(7);
        Assert.Equal(gems + 10, Account.Wallet.Gems);
    }

    /// <summary>The connection was lost as the ad began.</summary>
    [Fact]
    public void An_ad_of_whose_beginning_the_server_hears_late_counts_when_it_can_be_over()
    {
        var heard = new TaskCompletionSource<IMessage>();
        Answer("metagame.adsHandler.startWatchingAd", heard.Task);
        Open<AdsLuckySpinViewController>();
        var gems = Account.Wallet.Gems;
        Tap("Spin");
        Wait(5);
        // The ad's time counts from here, not from the tap. Twelve seconds after the tap nothing
        // is paid; at 19 seconds, 14 after the server heard, the gems are there.
        heard.SetResult(new DefaultAnswer());
        Wait(7);
        Assert.Equal(gems, Account.Wallet.Gems);
        Wait(7);
        Assert.Equal(gems + 10, Account.Wallet.Gems);
    }

    /// <summary>The player's team has found a match.</summary>
    [Fact]
    public void Whoever_is_called_away_keeps_his_prize_and_can_watch_ads_again()
    {
        var popup = Open<AdsLuckySpinViewController>();
        var gems = Account.Wallet.Gems;
        Tap("Spin");
        Wait(1);
        // The screen goes one second after the tap, so nobody taps "Take it". The waiting state
        // must still end, or the wallet display would lag behind the account.
        popup.Destroy();
        Wait(6);
        Assert.Equal((gems + 10, false), (Account.Wallet.Gems, Ads.IsWaitingReward));
        Assert.Equal(gems + 10, Runtime.Get<WalletController>().Gems);
    }

    bool IAdsWrapper.IsReady(AdPlacement placement) => true;

    Task<AdOutcome> IAdsWrapper.Show(AdPlacement placement) => Task.FromResult(_outcome);

    /// <summary>
    /// A later call for the same route takes the place of the constructor's prize, which is how
    /// tests choose another one.
    /// </summary>
    private void Pay(Reward reward) => Answer(ApplyLuckySpin, _ => new AdsLuckySpinAnswer { Reward = reward, Index = Fourth });
}
