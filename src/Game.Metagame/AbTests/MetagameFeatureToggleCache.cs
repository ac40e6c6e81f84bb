using Protos;

namespace Game.Metagame.AbTests;

/// <summary>The features that the server has switched on.</summary>
public sealed class MetagameFeatureToggleCache(MetagameCacheCollection caches) : MetagameCache<MetagameFeatureToggleCache, DataFeatureStatus>(caches)
{
    public DataFeatureStatus FeatureStatus => Data;

    /// <param name="data">Nothing leaves the features as they are.</param>
    public override void UpdateCache(DataFeatureStatus? data)
    {
        if (data != null)
            base.UpdateCache(data);
    }
}
