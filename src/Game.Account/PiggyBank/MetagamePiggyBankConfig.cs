using Protos;

namespace Game.Account.PiggyBank;

/// <summary>The points, contents and prices of piggy banks.</summary>
public sealed class MetagamePiggyBankConfig
{
    private const string Suffix = "_chest";

    private ConfigPiggyBank _config = new();

    /// <summary>The share of the maximum, from 0 to 1, from which a bank can be opened.</summary>
    public double MinFillPercentageToOpen => _config.MinimumToOpenFactor;

    public void UpdateConfig(ConfigPiggyBank? config) => _config = config ?? new ConfigPiggyBank();

    /// <summary>The bank of a level for players of a group; null if there is none.</summary>
    public PiggyBankContents? GetContents(string group, int level) =>
        _config.PiggyBanksABTestTypes.TryGetValue(group, out var banks) && banks.PiggyBanks.TryGetValue($"{level}", out var contents) ? contents : null;

    /// <summary>The points for opening a chest.</summary>
    public int GetChestPoints(string chestName) => _config.Chests.TryGetValue(chestName.Replace(Suffix, "", StringComparison.Ordinal), out var points) ? points : 0;
}
