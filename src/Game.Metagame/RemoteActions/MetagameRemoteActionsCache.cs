using Protos;

namespace Game.Metagame.RemoteActions;

/// <summary>The rules by which the server lets things happen here.</summary>
public sealed class MetagameRemoteActionsCache(MetagameCacheCollection caches) : MetagameCache<MetagameRemoteActionsCache, DataRemoteActions>(caches)
{
    /// <summary>As JSON; empty without any.</summary>
    public string RemoteActionConfig => Data.Config;
}
