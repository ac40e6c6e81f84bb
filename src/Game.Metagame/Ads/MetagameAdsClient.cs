using Game.Account.Ads;
using Game.Account.Routes;
using Game.Metagame.Connection;
using Game.Metagame.Rewards;
using Protos;

namespace Game.Metagame.Ads;

/// <summary>Fetches what the player gets for watching ads.</summary>
[Listens]
public sealed partial class MetagameAdsClient : IDisposable
{
    private readonly MetagameRewardClient _rewards = new();

    public MetagameAdsClient()
    {
        Pushes.Subscribe(IAds.SegmentReceived, segment => Cache.OnReceiveAdsSegment(segment));
        Pushes.Subscribe(IAds.CanMultiplyRewards, offer => Cache.UpdateMultiplyRewards(offer));
        Pushes.Subscribe(IAds.CanUseLuckySpin, offer => Cache.UpdateLuckySpin(offer));
    }

    [Dependency] private static partial IMetagameClient Pushes { get; }
    [Dependency] private static partial IAds Ads { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    private MetagameAdsCache Cache => Caches.AdsCache;

    /// <exception cref="RequestException">The server refused.</exception>
    public async Task GetPlayerAdsInfo() => Cache.UpdateCache(await Ads.GetPlayerAdsInfo());

    public void StartWatchingAd() => Ads.StartWatchingAd().Forget();

    /// <summary>Asks whether ads multiply rewards, and turn the lucky wheel. The answers come later.</summary>
    public void RequestMultiplyRewardsUsingAds() => Ads.RequestMultiplyRewardsUsingAds().Forget();

    /// <summary>Fetches the road's reward for an ad, also for one whose reward did not arrive before.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<WatchAdAnswer> WatchAd()
    {
        // The answer may be that of an ad whose reward the last login has brought already: it does not raise the number then.
        await GetPlayerAdsInfo();
        var answer = await Ads.WatchAd();
        if (answer.AmountOfWatchedAds > Cache.AmountOfWatchedAds)
        {
            AdsRules.SetWatched(Caches.Account, answer.AmountOfWatchedAds, Caches.Clock.Now());
            _rewards.AddRewardsToCaches(Caches, answer.Rewards);
        }

        return answer;
    }

    /// <summary>Multiplies the gold of the last match.</summary>
    /// <param name="gold">What it has brought altogether.</param>
    /// <returns>The factor.</returns>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<int> MultiplyRewardsUsingAds(string matchId, int gold)
    {
        var multiplier = (await Ads.MultiplyRewardsUsingAd(new AdsMultiplyRewardsArgs { MatchId = matchId })).Multiplier;
        Caches.Account.Wallet.EarnGold((multiplier - 1) * gold);
        return multiplier;
    }

    /// <summary>Shortens the unlocking of a chest.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task SpeedUpCrateUsingAds(int slot)
    {
        await Ads.SpeedUpCrateUsingAds(new AdsSpeedUpCrateArgs { Slot = slot });
        CrateAdRules.SpeedUp(Caches.Account, slot, Caches.Clock.Now());
    }

    /// <summary>Turns the lucky wheel.</summary>
    /// <exception cref="RequestException">The server refused.</exception>
    public async Task<AdsLuckySpinAnswer> RequestLuckySpinRewards()
    {
        var answer = await Ads.ApplyLuckySpin();
        Cache.CanShowLuckySpin = false;
        if (answer.Reward != null)
            _rewards.AddRewardsToCaches(Caches, [answer.Reward]);

        return answer;
    }

    public void Dispose()
    {
        Pushes.Unsubscribe(IAds.SegmentReceived);
        Pushes.Unsubscribe(IAds.CanMultiplyRewards);
        Pushes.Unsubscribe(IAds.CanUseLuckySpin);
    }
}
