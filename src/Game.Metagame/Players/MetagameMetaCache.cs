using Protos;

namespace Game.Metagame.Players;

/// <summary>The server's versions and stack name; "-" where it sends none.</summary>
public sealed class MetagameMetaCache(MetagameCacheCollection caches) : MetagameCache<MetagameMetaCache, DataMeta>(caches)
{
    public string ServerBuildVersion => Show(Data.ServerBuildVersion);
    public string GameServerBuildVersion => Show(Data.GameServerBuildVersion);
    public string ServerStack => Show(Data.ServerStack);

    private static string Show(string text) => text.Length > 0 ? text : "-";
}
