using Protos;

namespace Game.Account.PiggyBank;

/// <summary>How piggy banks fill, and what they hold.</summary>
public sealed class MetagamePiggyBankConfig
{
    private const string Suffix = "_chest";

    private ConfigPiggyBank _config = new();

    /// <summary>How full a bank must be to be opened, from 0 to 1.</summary>
    public double MinFillPercentageToOpen => _config.MinimumToOpenFactor;

    public void UpdateConfig(ConfigPiggyBank? config) => _config = config ?? new ConfigPiggyBank();

    /// <summary>None when there is no bank of that level for players of a group.</summary>
    public PiggyBankContents? GetContents(string group, int level) =>
        _config.PiggyBanksABTestTypes.TryGetValue(group, out var banks) && banks.PiggyBanks.TryGetValue($"{level}", out var contents) ? contents : null;

    /// <summary>What opening a chest brings.</summary>
    public int GetChestPoints(string chestName) => _config.Chests.TryGetValue(chestName.Replace(Suffix, "", StringComparison.Ordinal), out var points) ? points : 0;
}
