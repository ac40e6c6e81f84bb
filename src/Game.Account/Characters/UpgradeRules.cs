using Game.Account.AbTests;
using Protos;

namespace Game.Account.Characters;

/// <summary>Leads characters up the tree of upgrades.</summary>
public static class UpgradeRules
{
    /// <summary>A character's place in the tree; none while it stands at the root.</summary>
    public static CharacterUpgrade? Find(PlayerAccount account, string charId) => account.Inventory.Data.CharacterUpgrades.FirstOrDefault(upgrade => upgrade.Id == charId);

    public static CharacterUpgrade GetOrCreate(PlayerAccount account, string charId)
    {
        if (Find(account, charId) is { } known)
            return known;

        var upgrade = CharacterUpgradeExtensions.Create(account.Config.CharacterUpgradeConfig, charId, IsUpgradeAllEnabled(account));
        account.Inventory.Data.CharacterUpgrades.Add(upgrade);
        return upgrade;
    }

    /// <summary>The player may buy a whole level at once.</summary>
    public static bool IsUpgradeAllEnabled(PlayerAccount account) =>
        account.IsAbTestFeatureOn("upgrade_all_enabled") && account.Player.Data.League >= account.Config.CharacterUpgradeConfig.MinPlayerLeagueToUpgradeAll;
}
