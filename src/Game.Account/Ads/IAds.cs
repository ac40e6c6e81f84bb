using Game.Account.Routes;
using Protos;

namespace Game.Account.Ads;

/// <summary>Rewards players for the ads that they watch.</summary>
[Routes("metagame.adsHandler")]
public interface IAds
{
    /// <summary>The player's <see cref="AdsSegment"/>.</summary>
    static readonly Push<DataAdsSegment> SegmentReceived = new("metagame.adsHandler.segmentReceived");

    /// <summary>Whether an ad can multiply the rewards of a match.</summary>
    static readonly Push<DataAdsMultiplyRewards> CanMultiplyRewards = new("metagame.adsHandler.canMultiplyRewards");

    /// <summary>Whether an ad can turn the lucky wheel.</summary>
    static readonly Push<DataAdsLuckySpin> CanUseLuckySpin = new("metagame.adsHandler.canUseLuckySpin");

    [Refreshes] Task<PlayerAdsInfo> GetPlayerAdsInfo();

    /// <summary>Reports the start of an ad. The ad counts once, for any purpose, and only
    /// after its length has passed. So this request skips the queue of slower ones.</summary>
    [OffQueue] Task<DefaultAnswer> StartWatchingAd();

    /// <summary>Claims the road's reward for an ad. Idempotent: a client that ended before the answer can ask again.</summary>
    Task<WatchAdAnswer> WatchAd();

    /// <summary>Requests the three pushes above. The wheel's push comes once for each login, match and turn.</summary>
    [OffQueue] Task<DefaultAnswer> RequestMultiplyRewardsUsingAds();

    [Panics] Task<AdsMultiplyRewardsAnswer> MultiplyRewardsUsingAd(AdsMultiplyRewardsArgs args);
    [Panics] Task<DefaultAnswer> SpeedUpCrateUsingAds(AdsSpeedUpCrateArgs args);

    /// <summary>Turns the lucky wheel. Idempotent: a client that ended before the answer can ask again.</summary>
    Task<AdsLuckySpinAnswer> ApplyLuckySpin();
}
