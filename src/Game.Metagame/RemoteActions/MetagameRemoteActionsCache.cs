using Protos;

namespace Game.Metagame.RemoteActions;

/// <summary>The rules by which the server triggers popups and offers in the client.</summary>
public sealed class MetagameRemoteActionsCache(MetagameCacheCollection caches) : MetagameCache<MetagameRemoteActionsCache, DataRemoteActions>(caches)
{
    /// <summary>The rules as JSON; empty if there are none.</summary>
    public string RemoteActionConfig => Data.Config;
}
