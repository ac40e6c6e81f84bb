using Protos;

namespace Game.Metagame.TrophyRoad;

/// <summary>The features that the player has earned.</summary>
public sealed class MetagameUnlockedFeaturesCache(MetagameCacheCollection caches) : MetagameCache<MetagameUnlockedFeaturesCache, DataUnlockedFeatures>(caches);
