using Protos;

namespace Game.Metagame.Friends;

/// <summary>What the players around the player are doing.</summary>
public sealed class MetagamePlayerStatusCache(MetagameCacheCollection caches) : MetagameCache<MetagamePlayerStatusCache, GetPlayerStatusAnswer>(caches);
