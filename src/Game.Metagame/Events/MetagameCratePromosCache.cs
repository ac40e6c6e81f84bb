using Protos;

namespace Game.Metagame.Events;

/// <summary>The promotions in which chests count.</summary>
public sealed class MetagameCratePromosCache(MetagameCacheCollection caches) : MetagameCache<MetagameCratePromosCache, LiveopsPromos>(caches);
