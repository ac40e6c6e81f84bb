using Protos;

namespace Game.Account.PiggyBank;

/// <summary>How a piggy bank fills, and what it holds.</summary>
public sealed class MetagamePiggyBankConfig
{
    private ConfigPiggyBank _config = new();

    public void UpdateConfig(ConfigPiggyBank? config) => _config = config ?? new ConfigPiggyBank();
}
