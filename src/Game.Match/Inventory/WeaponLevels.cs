using Game.Match.Health;
using Game.Match.Skills;
using Protos;

namespace Game.Match.Inventory;

/// <summary>The upgrade levels of the weapons of an inventory's owner.</summary>
[Reusable]
internal sealed partial class WeaponLevels(GameInventoryController inventory)
{
    private readonly Dictionary<SkillCategory, ProfileWeaponUpgrade> _byCategory = [];

    /// <summary>Reads the weapon upgrades from the owner's profile. If a kind is listed twice, the first entry counts.</summary>
    public void Read()
    {
        _byCategory.Clear();
        if (inventory.Profile?.CharacterUpgrade is not { } upgrade)
            return;

        foreach (var weapon in new[] { upgrade.Weapon1, upgrade.Weapon2, upgrade.Weapon3 })
        {
            if (weapon != null)
                _byCategory.TryAdd(weapon.GetWeaponCategory(), weapon);
        }
    }

    /// <summary>The level of the owner's skill that causes damage of an origin.</summary>
    public int LevelFor(ChangeHealthOrigin origin)
    {
        var category = origin.ToDeadlySkill();
        if (_byCategory.TryGetValue(category, out var upgrade))
            return (int)upgrade.Damage;

        if (inventory.Profile is not { } profile)
            return 0;

        // Talents and worn items have no slot, and no level of their own.
        if (category is SkillCategory.Passive or SkillCategory.ItemElectricGauntlets)
            return profile.CharacterLevel;

        return inventory.GetAnySkillProfile(category)?.Slot switch
        {
            InventorySlotType.Special or InventorySlotType.FourthWeapon => profile.CharacterLevel,
            InventorySlotType.FirstWeapon => LevelOf(profile.CharacterUpgrade.Weapon1),
            InventorySlotType.SecondWeapon => LevelOf(profile.CharacterUpgrade.Weapon2),
            InventorySlotType.ThirdWeapon => LevelOf(profile.CharacterUpgrade.Weapon3),
            _ => 0,
        };
    }

    private static int LevelOf(ProfileWeaponUpgrade? upgrade) => (int)(upgrade?.Damage ?? 0);
}
