using Protos;

namespace Game.Metagame.Subscriptions;

/// <summary>Whether a play pass has brought the player something.</summary>
public sealed class MetagameGooglePlayPassCache(MetagameCacheCollection caches) : MetagameCache<MetagameGooglePlayPassCache, DataGooglePlayPass>(caches)
{
    public bool PlayerHasRewardsToCollect => Config.GooglePlayPassConfig.IsActive && Data.HasGooglePlayPassRewards;

    public void ClearClaimedRewards() => UpdateCache(null);
}
