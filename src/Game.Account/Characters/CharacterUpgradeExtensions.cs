using Google.Protobuf.Collections;
using Protos;

namespace Game.Account.Characters;

/// <summary>Reads how far a character's upgrades have come, and what they give.</summary>
public static class CharacterUpgradeExtensions
{
    /// <summary>How a character begins that has no upgrades.</summary>
    public static CharacterUpgrade Create(MetagameCharacterUpgradeConfig config, string charId, bool upgradeAllEnabled)
    {
        var weapons = config.GetWeaponsForChar(charId);
        var upgrade = new CharacterUpgrade
        {
            Id = charId,
            Weapon1 = Create(weapons.ElementAtOrDefault(0)),
            Weapon2 = Create(weapons.ElementAtOrDefault(1)),
            Weapon3 = Create(weapons.ElementAtOrDefault(2)),
            Upgrades = new Upgrade { LevelsReached = { "1.0" }, LevelsUnlocked = { "1.1" } },
            AchievedPrimalInstincts = new AchievedPrimalInstincts(),
        };
        if (upgradeAllEnabled)
            upgrade.Upgrades.LevelsUnlocked.Add("2.0");

        return upgrade;
    }

    /// <summary>The multiplier of the ground speed at a level, counted from 0; 1 beyond the list.</summary>
    public static float GetGroundSpeedProgression(this ProfileCharacterUpgrade upgrade, int level) => EntryOf(upgrade.GroundSpeedProgression, level);

    /// <inheritdoc cref="GetGroundSpeedProgression"/>
    public static float GetWaterSpeedProgression(this ProfileCharacterUpgrade upgrade, int level) => EntryOf(upgrade.WaterSpeedProgression, level);

    private static WeaponUpgrade Create(ConfigCharUpgradeWeapon? weapon)
    {
        var upgrade = new WeaponUpgrade { WeaponId = weapon?.WeaponId ?? "" };
        foreach (var attribute in weapon?.Attributes ?? [])
            upgrade.Skills[attribute.AttributeId] = 0;

        return upgrade;
    }

    private static float EntryOf(RepeatedField<float> progression, int level) =>
        level < progression.Count ? MathF.Max(0, progression[Math.Max(0, level)]) : 1;
}
