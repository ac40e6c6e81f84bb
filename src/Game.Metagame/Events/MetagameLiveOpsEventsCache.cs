using Protos;

namespace Game.Metagame.Events;

/// <summary>The live events that run, and how far the player is in them.</summary>
public sealed class MetagameLiveOpsEventsCache(MetagameCacheCollection caches) : MetagameCache<MetagameLiveOpsEventsCache, DataEvents>(caches);
