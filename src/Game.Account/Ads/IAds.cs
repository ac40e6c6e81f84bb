using Game.Account.Routes;
using Protos;

namespace Game.Account.Ads;

/// <summary>Rewards players for the ads that they watch.</summary>
[Routes("metagame.adsHandler")]
public interface IAds
{
    /// <summary>What kind of customer the player is.</summary>
    static readonly Push<DataAdsSegment> SegmentReceived = new("metagame.adsHandler.segmentReceived");

    /// <summary>Whether an ad multiplies what a match brings.</summary>
    static readonly Push<DataAdsMultiplyRewards> CanMultiplyRewards = new("metagame.adsHandler.canMultiplyRewards");

    /// <summary>Whether an ad turns the lucky wheel.</summary>
    static readonly Push<DataAdsLuckySpin> CanUseLuckySpin = new("metagame.adsHandler.canUseLuckySpin");

    [Refreshes] Task<PlayerAdsInfo> GetPlayerAdsInfo();

    /// <summary>An ad begins. Whatever it is for, it counts once, and only when it can be over: word of it must not wait behind slow requests.</summary>
    [OffQueue] Task<DefaultAnswer> StartWatchingAd();

    /// <summary>Fetches the road's reward for an ad. A program that has ended before it heard the answer can ask again.</summary>
    Task<WatchAdAnswer> WatchAd();

    /// <summary>Asks for the three pieces of news above; that of the wheel comes once for each login, match and turn.</summary>
    [OffQueue] Task<DefaultAnswer> RequestMultiplyRewardsUsingAds();

    [Panics] Task<AdsMultiplyRewardsAnswer> MultiplyRewardsUsingAd(AdsMultiplyRewardsArgs args);
    [Panics] Task<DefaultAnswer> SpeedUpCrateUsingAds(AdsSpeedUpCrateArgs args);

    /// <summary>Turns the lucky wheel. A program that has ended before it heard the answer can ask again.</summary>
    Task<AdsLuckySpinAnswer> ApplyLuckySpin();
}
