/*
 * Puts the "cat" partway up its upgrade tree and builds offers from that tree for the upgrade
 * popups. An offer takes no account: its nodes look progress up through the tree's caches whenever
 * they are read, so the account should be furnished beforehand.
 */
using Game.Account;
using Game.Account.Characters;
using Game.Screens.Characters;

namespace Game.Screens.Upgrades;

/// <summary>Accounts with some upgrades, for screens that are opened on their own.</summary>
public static class UpgradeSamples
{
    /// <summary>
    /// Ends at 4.1, so 4.2 is still missing when 5.0 is sold together with the upgrades before it.
    /// </summary>
    private static readonly string[] Reached = ["1.0", "1.1", "1.2", "1.3", "1.4", "2.0", "2.1", "2.2", "2.3", "3.0", "3.1", "3.2", "3.3", "4.0", "4.1"];

    public static void Furnish(PlayerAccount account)
    {
        CharacterSamples.Furnish(account);
        account.Player.Data.League = 1;
        var upgrade = UpgradeRules.GetOrCreate(account, "cat");
        upgrade.Upgrades.LevelsReached.Clear();
        upgrade.Upgrades.LevelsReached.Add(Reached);
        upgrade.Upgrades.LevelsUnlocked.Clear();
        upgrade.Upgrades.LevelsUnlocked.Add(["2.4", "3.4", "4.2"]);
        (upgrade.Weapon1.Damage, upgrade.Weapon2.Damage, upgrade.Weapon3.Damage, upgrade.GroundSpeed) = (4, 2, 2, 1);
        upgrade.Weapon1.WeaponPointsAvailable = 2;
        // Needs at least one skill on the weapon, since First throws on an empty collection.
        upgrade.Weapon2.Skills[upgrade.Weapon2.Skills.Keys.First()] = 1;
        account.Inventory.Touch();
    }

    /// <summary>Fills an account in a league in which whole levels can be bought at once.</summary>
    public static void FurnishLeader(PlayerAccount account)
    {
        Furnish(account);
        // Replaces the league 1 set by Furnish, so it must come after that call.
        account.Player.Data.League = (uint)account.Config.CharacterUpgradeConfig.MinPlayerLeagueToUpgradeAll;
        account.Player.Touch();
        UpgradeRules.OpenNextLevels(account);
    }

    /// <summary>
    /// The purchase yields null, which the popup treats as a refusal, so it stays open after
    /// confirming. An unknown level throws.
    /// </summary>
    public static UpgradeOffer Offer(string level) =>
        new(new UpgradeTree("cat").Levels.SelectMany(static root => root.Nodes).First(node => node.Config.Level == level), static () => Task.FromResult<UpgradeGain?>(null));
}
