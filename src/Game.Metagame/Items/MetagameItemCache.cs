using Protos;

namespace Game.Metagame.Items;

/// <summary>The items that the player owns.</summary>
public sealed class MetagameItemCache(MetagameCacheCollection caches) : MetagameCache<MetagameItemCache, DataItems>(caches);
