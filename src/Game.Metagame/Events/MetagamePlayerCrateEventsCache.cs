using Protos;

namespace Game.Metagame.Events;

/// <summary>The events in which opened chests count.</summary>
public sealed class MetagamePlayerCrateEventsCache(MetagameCacheCollection caches) : MetagameCache<MetagamePlayerCrateEventsCache, GetPlayerCrateEventsAnswer>(caches);
