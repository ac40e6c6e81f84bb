/*
 * Plays a client against an account server, with ads that end at once, and checks that a watched
 * ad pays one time. Both tests first put the same kind of fake ads into the player's runtime and
 * then use the real screens. To act out a program that ends between an ad and its reward, they
 * call StartWatchingAd, store a pending flag in the preferences and restart. The next start has to
 * fetch the reward, and one more restart must leave the player's wealth as it was.
 */
using Game.Metagame.Ads;
using Game.Platform.Ads;
using Game.Platform.Preferences;
using Game.Screens.Ads;

namespace Thicket.Tests;

/// <summary>Players watch ads and get their rewards from a real account server.</summary>
public sealed class AdsRoadTests : AccountsTest
{
    /// <summary>
    /// xUnit makes a new instance of the class for each test, so an outcome set in one test does
    /// not reach the other.
    /// </summary>
    private readonly Ads _ads = new();

    [Fact]
    public void An_ad_whose_reward_had_no_time_to_come_brings_it_at_the_next_start_and_once()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        ann.Runtime.Set<IAdsWrapper>(_ads);
        ann.Open<AdsPopupViewController>();
        ann.Until(() => ann.Top is AdsPopupViewController { CanWatch: true });
        var gold = ann.Account.Wallet.Gold;
        for (var watched = 1; watched <= 3; watched++)
        {
            ann.Press("Watch");
            // The count is read from the account, so the loop goes on when the ad has been counted
            // there, and not merely shown.
            ann.Until(() => ann.Account.Ads.Data.AmountOfWatchedAds == watched);

            // The second ad of a day brings tokens, and the fourth one a chest.
            if (watched == 2)
                ann.SeeRewards<AdsPopupViewController>();

            ann.Until(() => ann.Top is AdsPopupViewController { CanWatch: true });
        }

        Assert.True(ann.Account.Wallet.Gold > gold);
        // An ad closed early must not count. Nothing happens that the test could wait for, so it
        // lets a second pass and then expects the count to be 3 still.
        _ads.Outcome = AdOutcome.ClosedEarly;
        ann.Press("Watch");
        ann.Wait(1);
        Assert.Equal(3, ann.Account.Ads.Data.AmountOfWatchedAds);

        // The game ends at the moment when the ad ends.
        using (ann.Runtime.Enter())
        {
            // The start is announced and the flag is stored, but no reward is asked for. The count
            // is 3 here, so the restart has to bring it to 4.
            ann.Runtime.Get<MetagameAdsClient>().StartWatchingAd();
            PlayerPreferences.HasPendingAdsReward = true;
        }

        ann.Restart();
        // Waiting for the cleared flag too matters for the second restart below, which must find
        // nothing pending.
        ann.Until(() => ann.Account.Ads.Data.AmountOfWatchedAds == 4 && !PlayerPreferences.HasPendingAdsReward);
        ann.SeeRewards<AdsPopupViewController>();
        var state = $"{ann.Account.Wallet.Gold} {ann.Account.Wallet.Gems} {ann.Account.Inventory.Data}";
        ann.Restart();
        ann.Until(() => ann.Account.Ads.Data.AmountOfWatchedAds > 0);
        // Gives a wrongly repeated reward time to arrive before the comparison, which expects 4
        // ads and the same gold, gems and inventory.
        ann.Wait(1);
        Assert.Equal((4, state), (ann.Account.Ads.Data.AmountOfWatchedAds, $"{ann.Account.Wallet.Gold} {ann.Account.Wallet.Gems} {ann.Account.Inventory.Data}"));
    }

    [Fact]
    public void The_lucky_wheel_pays_each_ad_once_also_if_the_program_ends_before_it_turns()
    {
        using var ann = new PlayerProgram(Accounts, hostsMatches: true);
        ann.Runtime.Set<IAdsWrapper>(_ads);
        Change(ann, static account =>
        {
            // The first entry of each list is set so that neither an interval, nor a minimum of
            // games, nor chance keeps the wheel away.
            var wheel = account.Config.AdsConfig.LuckySpin;
            (wheel.Interval[0], wheel.MinGamesBeforeFirstPlacement[0], wheel.Probability[0]) = (0, 0, 1);
        });

        // The wheel can be opened from the home screen.
        ann.Until(() => ann.Runtime.Get<MetagameAdsCache>().CanShowLuckySpin);
        var before = Wealth(ann);
        ann.Open<AdsLuckySpinViewController>();
        ann.Press("Watch");
        ann.Until(() => ann.Top is AdsLuckySpinViewController { HasWon: true });
        var first = Wealth(ann);
        Assert.NotEqual(before, first);
        ann.Press("Claim");
        ann.Until(() => ann.Top is not AdsLuckySpinViewController);

        // The game ends at the moment when the next ad ends.
        using (ann.Runtime.Enter())
        {
            ann.Runtime.Get<MetagameAdsClient>().StartWatchingAd();
            PlayerPreferences.HasPendingLuckySpinReward = true;
        }

        ann.Restart();
        ann.Until(() => ann.Top is AdsLuckySpinViewController { HasWon: true });
        var second = Wealth(ann);
        Assert.NotEqual(first, second);

        // This time the server has given the prize, but its answer was lost.
        using (ann.Runtime.Enter())
            PlayerPreferences.HasPendingLuckySpinReward = true;

        ann.Restart();
        ann.Until(() => ann.Top is AdsLuckySpinViewController { HasWon: true });
        // Only the flag was set this time, without a new StartWatchingAd. The wheel shows a win
        // again, but the wealth must equal the one after the second prize.
        Assert.Equal(second, Wealth(ann));
        ann.Press("Claim");
        ann.Restart();
        // The prize is in the account before the player claims it, so neither the claim nor a
        // restart may change the wealth.
        Assert.Equal(second, Wealth(ann));
    }

    /// <summary>
    /// Tuples compare by value, so a prize is noticed if either gold or gems have changed.
    /// </summary>
    private static (int Gold, int Gems) Wealth(PlayerProgram player) => (player.Account.Wallet.Gold, player.Account.Wallet.Gems);

    /// <summary>Ads that end at once.</summary>
    private sealed class Ads : IAdsWrapper
    {
        public AdOutcome Outcome { get; set; } = AdOutcome.Watched;

        public bool IsReady(AdPlacement placement) => true;

        public Task<AdOutcome> Show(AdPlacement placement) => Task.FromResult(Outcome);
    }
}
