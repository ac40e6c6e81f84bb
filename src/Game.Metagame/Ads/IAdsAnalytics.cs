using Game.Account.Ads;

namespace Game.Metagame.Ads;

/// <summary>Hears for what kind of customer the server takes the player.</summary>
public interface IAdsAnalytics
{
    void UpdatePlayerAdsSegment(AdsSegment segment)
    {
    }
}
