using Protos;

namespace Game.Metagame.Subscriptions;

/// <summary>Tells whether the player can claim rewards of a Google Play Pass.</summary>
public sealed class MetagameGooglePlayPassCache(MetagameCacheCollection caches) : MetagameCache<MetagameGooglePlayPassCache, DataGooglePlayPass>(caches)
{
    public bool PlayerHasRewardsToCollect => Config.GooglePlayPassConfig.IsActive && Data.HasGooglePlayPassRewards;

    public void ClearClaimedRewards() => UpdateCache(null);
}
