using Protos;

namespace Game.Account.Ads;

/// <summary>What watching ads brings, and how often.</summary>
public sealed class MetagameAdsConfig
{
    private ConfigAds _config = new();

    public void UpdateConfig(ConfigAds? config) => _config = config ?? new ConfigAds();
}
