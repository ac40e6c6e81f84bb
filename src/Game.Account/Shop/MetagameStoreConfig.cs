using Protos;

namespace Game.Account.Shop;

/// <summary>What the shop sells, and for how much.</summary>
public sealed class MetagameStoreConfig
{
    private ConfigStore _config = new();

    public void UpdateConfig(ConfigStore? config) => _config = config ?? new ConfigStore();
}
