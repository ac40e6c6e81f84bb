using Protos;

namespace Game.Metagame.Blasts;

/// <summary>The boards on which the player uncovers rewards.</summary>
public sealed class MetagameBlastCache(MetagameCacheCollection caches) : MetagameCache<MetagameBlastCache, GetBlastsResponse>(caches);
