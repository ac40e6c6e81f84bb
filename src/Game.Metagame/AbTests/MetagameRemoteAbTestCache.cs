using Protos;

namespace Game.Metagame.AbTests;

/// <summary>The groups in which the player is in A/B tests.</summary>
public sealed class MetagameRemoteAbTestCache(MetagameCacheCollection caches) : MetagameCache<MetagameRemoteAbTestCache, DataAbTests>(caches);
