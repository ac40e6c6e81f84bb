using Protos;

namespace Game.Metagame.Friends;

/// <summary>The player's friends, and who wants to be one.</summary>
public sealed class MetagameFriendsCache(MetagameCacheCollection caches) : MetagameCache<MetagameFriendsCache, GetRelationshipsResponse>(caches);
