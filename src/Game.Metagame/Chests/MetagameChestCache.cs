using Protos;

namespace Game.Metagame.Chests;

/// <summary>The player's chests, and how long they take.</summary>
public sealed class MetagameChestCache(MetagameCacheCollection caches) : MetagameCache<MetagameChestCache, DataPlayerChests>(caches);
