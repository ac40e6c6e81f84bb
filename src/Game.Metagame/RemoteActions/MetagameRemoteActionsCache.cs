using Protos;

namespace Game.Metagame.RemoteActions;

/// <summary>The rules by which the server lets things happen here.</summary>
public sealed class MetagameRemoteActionsCache(MetagameCacheCollection caches) : MetagameCache<MetagameRemoteActionsCache, DataRemoteActions>(caches);
