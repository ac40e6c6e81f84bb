/*
 * Builds a character's upgrades in two forms, the player's own CharacterUpgrade and the
 * ProfileCharacterUpgrade for a match, and answers questions about their progress. Both public
 * Create overloads fill three weapon slots by position from the config, so the order there decides
 * which weapon lands in which slot. The player's form holds only points by attribute; the match
 * form also carries the progressions that give these points their effect. MatchProfileRules joins
 * the two by weapon and attribute id.
 */
using System.Globalization;
using Google.Protobuf.Collections;
using Protos;

namespace Game.Account.Characters;

/// <summary>Reads a character's upgrades.</summary>
public static class CharacterUpgradeExtensions
{
    /// <summary>The initial state of a character's upgrades.</summary>
    public static CharacterUpgrade Create(MetagameCharacterUpgradeConfig config, string charId, bool upgradeAllEnabled)
    {
        var weapons = config.GetWeaponsForChar(charId);
        // Level 1.0 counts as reached from the start, so GetUpgradeProgress begins at 1 and
        // GetNextRootLevel at 2.
        var upgrade = new CharacterUpgrade
        {
            Id = charId,
            Weapon1 = Create(weapons.ElementAtOrDefault(0)),
            Weapon2 = Create(weapons.ElementAtOrDefault(1)),
            Weapon3 = Create(weapons.ElementAtOrDefault(2)),
            Upgrades = new Upgrade { LevelsReached = { "1.0" }, LevelsUnlocked = { "1.1" } },
            AchievedPrimalInstincts = new AchievedPrimalInstincts(),
        };
        // With the flag, two nodes start unlocked, 1.1 and 2.0, and GetLevelsAvailable can count
        // both.
        if (upgradeAllEnabled)
            upgrade.Upgrades.LevelsUnlocked.Add("2.0");

        return upgrade;
    }

    /// <summary>The match profile of a character without upgrades.</summary>
    public static ProfileCharacterUpgrade Create(ConfigCharUpgrade config, string charId)
    {
        // A character without an entry gets an empty list, so its three weapon slots stay null,
        // while the speed progressions are still filled because they do not depend on the
        // character.
        var weapons = config.CharWeapons.TryGetValue(charId, out var known) ? known.ConfigCharUpgradeWeapon : [];
        return new ProfileCharacterUpgrade
        {
            Id = charId,
            Weapon1 = CreateProfile(weapons.ElementAtOrDefault(0)),
            Weapon2 = CreateProfile(weapons.ElementAtOrDefault(1)),
            Weapon3 = CreateProfile(weapons.ElementAtOrDefault(2)),
            GroundSpeedProgression = { config.GroundSpeedProgression },
            WaterSpeedProgression = { config.WaterSpeedProgression },
            AchievedPrimalInstincts = new AchievedPrimalInstincts(),
        };
    }

    /// <summary>The upgrades of a weapon; an empty object if the character lacks it.</summary>
    public static WeaponUpgrade GetWeapon(this CharacterUpgrade upgrade, string weaponId) =>
        new[] { upgrade.Weapon1, upgrade.Weapon2, upgrade.Weapon3 }.FirstOrDefault(weapon => weapon.WeaponId == weaponId) ?? new WeaponUpgrade();

    /// <summary>
    /// Counts root levels and the upgrades between them alike: 1.0, 1.1 and 2.0 reached make 3.
    /// </summary>
    public static int GetUpgradeProgress(this CharacterUpgrade upgrade) => upgrade.Upgrades.LevelsReached.Count;

    public static bool IsMaxedOut(this CharacterUpgrade upgrade, MetagameCharacterUpgradeConfig config) => upgrade.GetUpgradeProgress() == config.TotalUpgrades;

    /// <summary>The next level that the character can reach, counted from 1.</summary>
    public static int GetNextRootLevel(this CharacterUpgrade upgrade) =>
        upgrade.Upgrades.LevelsReached.Select(static level => float.TryParse(level, CultureInfo.InvariantCulture, out var value) ? (int)value : 0).DefaultIfEmpty().Max() + 1;

    /// <summary>The number of unlocked upgrades that the player can pay for.</summary>
    public static int GetLevelsAvailable(this CharacterUpgrade upgrade, MetagameCharacterUpgradeConfig config, int charPowerUnits, int playerGold) =>
        upgrade.Upgrades.LevelsUnlocked.Select(config.GetConfigCharUpgradeLevel).OfType<ConfigCharUpgradeLevel>()
            .Count(level => level.IsRootLevel ? charPowerUnits >= level.PowerUnitsCost : playerGold >= level.GoldCost);

    /// <summary>True if the first item of the upgrade tree can be bought.</summary>
    public static bool HasFirstItemReadyToCollect(this CharacterUpgrade upgrade, MetagameCharacterUpgradeConfig config) =>
        config.GetFirstItemRewardLevel() is { } first && upgrade.Upgrades.LevelsUnlocked.Contains(first.Level);

    /// <summary>The multiplier of the speed on ground at a level, counted from 0; 1 beyond the list.</summary>
    public static float GetGroundSpeedProgression(this ProfileCharacterUpgrade upgrade, int level) => EntryOf(upgrade.GroundSpeedProgression, level);

    /// <inheritdoc cref="GetGroundSpeedProgression"/>
    public static float GetWaterSpeedProgression(this ProfileCharacterUpgrade upgrade, int level) => EntryOf(upgrade.WaterSpeedProgression, level);

    /// <summary>
    /// A missing weapon still becomes an object, without skills, so that GetWeapon can compare the
    /// id of each slot without a null check.
    /// </summary>
    private static WeaponUpgrade Create(ConfigCharUpgradeWeapon? weapon)
    {
        // Protobuf string fields refuse null, hence the empty id for a missing weapon.
        var upgrade = new WeaponUpgrade { WeaponId = weapon?.WeaponId ?? "" };
        // Each configured attribute gets a key with 0 points, so a lookup by attribute finds an
        // entry before any point is spent.
        foreach (var attribute in weapon?.Attributes ?? [])
            upgrade.Skills[attribute.AttributeId] = 0;

        return upgrade;
    }

    /// <summary>
    /// Unlike the player's form, an absent weapon stays null here, and readers must skip such
    /// slots. CurrentPoints is left at 0 until MatchProfileRules fills it in.
    /// </summary>
    private static ProfileWeaponUpgrade? CreateProfile(ConfigCharUpgradeWeapon? weapon) => weapon == null ? null : new()
    {
        WeaponId = weapon.WeaponId,
        Attributes =
        {
            weapon.Attributes.Select(static attribute => new ProfileWeaponAttribute
            {
                AttributeName = attribute.AttributeId,
                Progression = { attribute.Progression },
                MaxPoints = attribute.MaxUpgrades,
            }),
        },
    };

    /// <summary>
    /// On a filled list, a negative level reads the first entry, and a negative factor is raised to
    /// 0. With 1, 1.1 and 1.2, level 2 gives 1.2, and level 3 is past the end and gives 1.
    /// </summary>
    private static float EntryOf(RepeatedField<float> progression, int level) =>
        level < progression.Count ? MathF.Max(0, progression[Math.Max(0, level)]) : 1;
}
