using Protos;

namespace Game.Account.Collections;

/// <summary>How card collections are shown and paid.</summary>
public sealed class MetagameCollectionsConfig
{
    private ConfigCollections _config = new();

    public void UpdateConfig(ConfigCollections? config) => _config = config ?? new ConfigCollections();
}
