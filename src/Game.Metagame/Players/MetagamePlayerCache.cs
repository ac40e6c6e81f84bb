using Protos;

namespace Game.Metagame.Players;

/// <summary>The player: his name, trophies, league, gold and gems.</summary>
public sealed class MetagamePlayerCache(MetagameCacheCollection caches) : MetagameCache<MetagamePlayerCache, DataPlayer>(caches);
