using Protos;

namespace Game.Account.Ads;

/// <summary>The rewards and intervals of ads. Both depend on the player's A/B group.</summary>
public sealed class MetagameAdsConfig
{
    private ConfigAds _config = new();
    private AdsLuckySpinConfig _luckySpin = new();
    private ConfigAdsInterstitial _interstitial = new();

    /// <summary>The wheel that an ad turns. Its lists are indexed by <see cref="AdsSegment"/>.</summary>
    public AdsLuckySpinConfig LuckySpin => _luckySpin;

    public void UpdateConfig(ConfigAds? config, ConfigAdsLuckySpin? luckySpin, ConfigAdsInterstitial? interstitial) =>
        (_config, _luckySpin, _interstitial) = (config ?? new ConfigAds(), luckySpin?.Config ?? new AdsLuckySpinConfig(), interstitial ?? new ConfigAdsInterstitial());

    /// <summary>The settings of a group; null if its players get no ads.</summary>
    public AdsConfigSpec? GetActiveSpecForAbTestGroup(string abTestGroup) => _config.Specs.TryGetValue(abTestGroup, out var spec) ? spec : null;

    /// <summary>The number of matches between two ads, indexed by <see cref="AdsSegment"/>.</summary>
    public IReadOnlyList<int> GetInterstitialIntervals(string abGroup) => _interstitial.Specs.TryGetValue(abGroup, out var spec) ? spec.Interval : [];
}
