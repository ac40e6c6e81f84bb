using Protos;

namespace Game.Metagame.Players;

/// <summary>What the server says of itself.</summary>
public sealed class MetagameMetaCache(MetagameCacheCollection caches) : MetagameCache<MetagameMetaCache, DataMeta>(caches);
