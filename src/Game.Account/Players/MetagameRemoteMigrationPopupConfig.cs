using Protos;

namespace Game.Account.Players;

/// <summary>What players are told whose accounts move elsewhere.</summary>
public sealed class MetagameRemoteMigrationPopupConfig
{
    private ConfigMigrationPopup _config = new();

    public void UpdateConfig(ConfigMigrationPopup? config) => _config = config ?? new ConfigMigrationPopup();
}
