using Protos;

namespace Game.Metagame.Characters;

/// <summary>The player's characters, with their levels, skins and upgrades.</summary>
public sealed class MetagameInventoryCache(MetagameCacheCollection caches) : MetagameCache<MetagameInventoryCache, DataInventory>(caches);
