using Protos;

namespace Game.Account.Collections;

/// <summary>The league and trophies that players need for card collections.</summary>
public sealed class MetagameCollectionsConfig
{
    private ConfigCollections? _config;

    /// <summary>The lowest league; unreachable if the configuration has none.</summary>
    public int MinLeague => (int?)_config?.MinLeague ?? int.MaxValue;

    /// <summary>The lowest number of trophies; unreachable if the configuration has none.</summary>
    public int MinTrophies => (int?)_config?.MinTrophies ?? int.MaxValue;

    public void UpdateConfig(ConfigCollections? config) => _config = config;

    public bool IsLiveOpsCollectionsAvailable(int league, int trophies) => _config != null && league >= MinLeague && trophies >= MinTrophies;
}
