using Protos;

namespace Game.Metagame.Seasons;

/// <summary>The season that runs, and the last one that the player has seen end.</summary>
public sealed class MetagameSeasonCache(MetagameCacheCollection caches) : MetagameCache<MetagameSeasonCache, DataSeason>(caches);
