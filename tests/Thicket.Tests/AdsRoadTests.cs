using Game.Metagame.Ads;
using Game.Platform.Ads;
using Game.Platform.Preferences;
using Game.Screens.Ads;

namespace Thicket.Tests;

/// <summary>What ads bring, with a real server behind them.</summary>
public sealed class AdsRoadTests : AccountsTest
{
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
            ann.Until(() => ann.Account.Ads.Data.AmountOfWatchedAds == watched);

            // The second one brings tokens that day, and the fourth a chest.
            if (watched == 2)
                ann.SeeRewards<AdsPopupViewController>();

            ann.Until(() => ann.Top is AdsPopupViewController { CanWatch: true });
        }

        Assert.True(ann.Account.Wallet.Gold > gold);
        _ads.Outcome = AdOutcome.ClosedEarly;
        ann.Press("Watch");
        ann.Wait(1);
        Assert.Equal(3, ann.Account.Ads.Data.AmountOfWatchedAds);

        // The program ends as the ad does.
        using (ann.Runtime.Enter())
        {
            ann.Runtime.Get<MetagameAdsClient>().StartWatchingAd();
            PlayerPreferences.HasPendingAdsReward = true;
        }

        ann.Restart();
        ann.Until(() => ann.Account.Ads.Data.AmountOfWatchedAds == 4 && !PlayerPreferences.HasPendingAdsReward);
        ann.SeeRewards<AdsPopupViewController>();
        var state = $"{ann.Account.Wallet.Gold} {ann.Account.Wallet.Gems} {ann.Account.Inventory.Data}";
        ann.Restart();
        ann.Until(() => ann.Account.Ads.Data.AmountOfWatchedAds > 0);
        ann.Wait(1);
        Assert.Equal((4, state), (ann.Account.Ads.Data.AmountOfWatchedAds, $"{ann.Account.Wallet.Gold} {ann.Account.Wallet.Gems} {ann.Account.Inventory.Data}"));
    }

    /// <summary>Ads that take no time.</summary>
    private sealed class Ads : IAdsWrapper
    {
        public AdOutcome Outcome { get; set; } = AdOutcome.Watched;

        public bool IsReady(AdPlacement placement) => true;

        public Task<AdOutcome> Show(AdPlacement placement) => Task.FromResult(Outcome);
    }
}
