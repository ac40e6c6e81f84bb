using Protos;

namespace Game.Metagame.Clans;

/// <summary>The player's clan.</summary>
public sealed class MetagameClanCache(MetagameCacheCollection caches) : MetagameCache<MetagameClanCache, DataClan>(caches);
