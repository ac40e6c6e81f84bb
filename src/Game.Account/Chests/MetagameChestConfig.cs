using Protos;

namespace Game.Account.Chests;

/// <summary>What chests hold, how long they take to open, and what it costs not to wait.</summary>
public sealed class MetagameChestConfig
{
    private ConfigChest _config = new();

    public void UpdateConfig(ConfigChest? config) => _config = config ?? new ConfigChest();
}
