using Protos;

namespace Game.Account.Players;

/// <summary>The popup for players whose accounts are moved to another server.</summary>
public sealed class MetagameRemoteMigrationPopupConfig
{
    private ConfigMigrationPopup _config = new();

    public void UpdateConfig(ConfigMigrationPopup? config) => _config = config ?? new ConfigMigrationPopup();
}
