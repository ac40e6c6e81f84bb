using Protos;

namespace Game.Metagame.Items;

/// <summary>What each character takes into matches.</summary>
public sealed class MetagameLoadoutCache(MetagameCacheCollection caches) : MetagameCache<MetagameLoadoutCache, DataLoadouts>(caches);
