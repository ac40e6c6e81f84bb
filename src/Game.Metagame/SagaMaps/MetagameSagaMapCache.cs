using Protos;

namespace Game.Metagame.SagaMaps;

/// <summary>How far the player is on the saga map.</summary>
public sealed class MetagameSagaMapCache(MetagameCacheCollection caches) : MetagameCache<MetagameSagaMapCache, SagaMap>(caches);
