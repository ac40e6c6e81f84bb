using Protos;

namespace Game.Metagame.Missions;

/// <summary>The player's missions, and how far he is with them.</summary>
public sealed class MetagameMissionsCache(MetagameCacheCollection caches) : MetagameCache<MetagameMissionsCache, DataMissions>(caches);
