using Protos;

namespace Game.Account.Collections;

/// <summary>Who may collect cards.</summary>
public sealed class MetagameCollectionsConfig
{
    private ConfigCollections? _config;

    /// <summary>Out of reach as long as nobody may.</summary>
    public int MinLeague => (int?)_config?.MinLeague ?? int.MaxValue;

    /// <inheritdoc cref="MinLeague"/>
    public int MinTrophies => (int?)_config?.MinTrophies ?? int.MaxValue;

    public void UpdateConfig(ConfigCollections? config) => _config = config;

    public bool IsLiveOpsCollectionsAvailable(int league, int trophies) => _config != null && league >= MinLeague && trophies >= MinTrophies;
}
