using Protos;

namespace Game.Metagame.AbTests;

/// <summary>The features that the server has enabled.</summary>
public sealed class MetagameFeatureToggleCache(MetagameCacheCollection caches) : MetagameCache<MetagameFeatureToggleCache, DataFeatureStatus>(caches)
{
    public DataFeatureStatus FeatureStatus => Data;

    /// <param name="data">Null keeps the present features.</param>
    public override void UpdateCache(DataFeatureStatus? data)
    {
        if (data != null)
            base.UpdateCache(data);
    }
}
