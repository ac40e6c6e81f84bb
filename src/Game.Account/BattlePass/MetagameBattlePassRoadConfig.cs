using Protos;

namespace Game.Account.BattlePass;

/// <summary>The steps of the battle pass, and what it costs to skip some.</summary>
public sealed class MetagameBattlePassRoadConfig
{
    private ConfigBattlePass _config = new();

    public void UpdateConfig(ConfigBattlePass? config) => _config = config ?? new ConfigBattlePass();
}
