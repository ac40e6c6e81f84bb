using Protos;

namespace Game.Metagame.Collections;

/// <summary>The player's albums of cards.</summary>
public sealed class MetagameCollectionsCache(MetagameCacheCollection caches) : MetagameCache<MetagameCollectionsCache, GetPlayerAlbumsAnswer>(caches);
