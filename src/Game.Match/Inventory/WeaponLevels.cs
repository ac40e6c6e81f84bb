using Game.Match.Health;
using Game.Match.Skills;
using Protos;

namespace Game.Match.Inventory;

/// <summary>The levels that the owner of an inventory has brought its weapons to.</summary>
[Reusable]
internal sealed partial class WeaponLevels(GameInventoryController inventory)
{
    private readonly Dictionary<SkillCategory, ProfileWeaponUpgrade> _byCategory = [];

    /// <summary>Reads the weapon upgrades of the owner's profile; of two for one kind the first counts.</summary>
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

    /// <summary>The level that counts when the owner hurts someone in a way.</summary>
    public int LevelFor(ChangeHealthOrigin origin)
    {
        // Players fall to this without a weapon being named, because it also stands for fights that nobody sees.
        var category = origin == ChangeHealthOrigin.DamageProjectile ? SkillCategory.Boomerang : origin.ToSkillCategory();
        if (_byCategory.TryGetValue(category, out var upgrade))
            return (int)upgrade.Damage;

        if (inventory.GetAnySkillProfile(category) is not { } held || inventory.Profile is not { } profile)
            return 0;

        return held.Slot switch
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
