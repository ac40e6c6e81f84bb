using Protos;

namespace Game.Metagame.AbTests;

/// <summary>The features that the server has switched on.</summary>
public sealed class MetagameFeatureToggleCache(MetagameCacheCollection caches) : MetagameCache<MetagameFeatureToggleCache, DataFeatureStatus>(caches);
