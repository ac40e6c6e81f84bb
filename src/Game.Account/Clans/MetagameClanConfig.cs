using Protos;

namespace Game.Account.Clans;

/// <summary>What it takes to found and join clans, and what their members may do.</summary>
public sealed class MetagameClanConfig
{
    private ConfigClan _config = new();

    public void UpdateConfig(ConfigClan? config) => _config = config ?? new ConfigClan();
}
