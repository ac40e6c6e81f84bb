namespace Game.Metagame.Teams;

/// <summary>The players with whom the player goes into matches.</summary>
public sealed class MetagameTeamCache(MetagameCacheCollection caches) : MetagameCache<MetagameTeamCache, Protos.Team>(caches);
