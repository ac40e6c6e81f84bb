using Protos;

namespace Game.Account.Ads;

/// <summary>What watching ads brings, and how often. Roads and intervals depend on the player's A/B group.</summary>
public sealed class MetagameAdsConfig
{
    private ConfigAds _config = new();
    private AdsLuckySpinConfig _luckySpin = new();
    private ConfigAdsInterstitial _interstitial = new();

    /// <summary>The wheel that an ad turns; the lists in it go by the kind of customer.</summary>
    public AdsLuckySpinConfig LuckySpin => _luckySpin;

    public void UpdateConfig(ConfigAds? config, ConfigAdsLuckySpin? luckySpin, ConfigAdsInterstitial? interstitial) =>
        (_config, _luckySpin, _interstitial) = (config ?? new ConfigAds(), luckySpin?.Config ?? new AdsLuckySpinConfig(), interstitial ?? new ConfigAdsInterstitial());

    /// <summary>None when players of the group see no ads.</summary>
    public AdsConfigSpec? GetActiveSpecForAbTestGroup(string abTestGroup) => _config.Specs.TryGetValue(abTestGroup, out var spec) ? spec : null;

    /// <summary>The matches from one ad to the next, by the kind of customer.</summary>
    public IReadOnlyList<int> GetInterstitialIntervals(string abGroup) => _interstitial.Specs.TryGetValue(abGroup, out var spec) ? spec.Interval : [];
}
