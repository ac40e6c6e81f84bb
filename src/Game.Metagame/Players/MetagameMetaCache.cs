using Protos;

namespace Game.Metagame.Players;

/// <summary>What the server says of itself; "-" where it says nothing.</summary>
public sealed class MetagameMetaCache(MetagameCacheCollection caches) : MetagameCache<MetagameMetaCache, DataMeta>(caches)
{
    public string ServerBuildVersion => Show(Data.ServerBuildVersion);
    public string GameServerBuildVersion => Show(Data.GameServerBuildVersion);
    public string ServerStack => Show(Data.ServerStack);

    private static string Show(string text) => text.Length > 0 ? text : "-";
}
