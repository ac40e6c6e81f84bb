/*
 * Reads what the owner holds and what its profile says about it, for lists of usable items, weapon
 * levels and analytics. GetLevelByOrigin looks first in a cache of weapon upgrades by category,
 * and falls back to the held skill's slot and the profile. RebuildUpgradeCategoryCache fills that
 * cache and has to run again after the profile's upgrades change. The other methods read the slots
 * directly, and a missing skill or profile gives an empty entry or 0, not an error.
 */
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Skills;
using Protos;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    /// <summary>
    /// Keyed by the weapon's category and not by its slot, so a level can be found even when the
    /// owner holds no such weapon.
    /// </summary>
    private readonly Dictionary<SkillCategory, ProfileWeaponUpgrade> _upgradesByCategoryCache = [];

    /// <summary>Adds the consumables that the owner has.</summary>
    public void GetAvailableConsumables(List<(InventorySlotType Slot, SkillProfile Skill)> availableItems) =>
        AddHeld(availableItems, [InventorySlotType.FirstConsumable, InventorySlotType.SecondConsumable, InventorySlotType.ThirdConsumable]);

    /// <summary>The same for med-kits.</summary>
    public void GetAvailableMedkits(List<(InventorySlotType Slot, SkillProfile Skill)> availableItems) =>
        AddHeld(availableItems, [InventorySlotType.FirstMedKit, InventorySlotType.SecondMedKit]);

    /// <summary>The level that counts when the owner hurts someone in a way.</summary>
    public int GetLevelByOrigin(ChangeHealthOrigin origin)
    {
        // Damage is known by its origin, upgrades by category, so the origin is translated first.
        var category = origin.ToSkillCategory();
        if (_upgradesByCategoryCache.TryGetValue(category, out var upgrade))
            return (int)upgrade.Damage;

        // Without a cached upgrade the slot decides, so the owner must hold a skill in a slot of
        // this category; otherwise the level is 0.
        if (GetAnySkillProfile(category) is not { } held || GetPlayerProfile() is not { } profile)
            return 0;

        // The special and the fourth weapon have no upgrade of their own here and take the
        // character's level.
        return held.Slot switch
        {
            InventorySlotType.Special or InventorySlotType.FourthWeapon => profile.CharacterLevel,
            InventorySlotType.FirstWeapon => LevelOf(profile.CharacterUpgrade.Weapon1),
            InventorySlotType.SecondWeapon => LevelOf(profile.CharacterUpgrade.Weapon2),
            InventorySlotType.ThirdWeapon => LevelOf(profile.CharacterUpgrade.Weapon3),
            _ => 0,
        };
    }

    /// <summary>Reads the weapon upgrades of the owner's profile; of two for one kind the first counts.</summary>
    public void RebuildUpgradeCategoryCache()
    {
        // Cleared before the profile is checked, so an owner without a profile or upgrades ends
        // with an empty cache and not with old levels.
        _upgradesByCategoryCache.Clear();
        if (GetPlayerProfile()?.CharacterUpgrade is not { } upgrade)
            return;

        foreach (var weapon in new[] { upgrade.Weapon1, upgrade.Weapon2, upgrade.Weapon3 })
        {
            // TryAdd keeps what is there: if Weapon1 and Weapon2 share a category, Weapon1 sets
            // the level.
            if (weapon != null)
                _upgradesByCategoryCache.TryAdd(weapon.GetWeaponCategory(), weapon);
        }
    }

    /// <summary>The weapons in one line, such as [Bow(Rare),Gun(Common),,].</summary>
    public string GetWeaponsAnalytics()
    {
        var weapons = new List<string>(WeaponSlots.Length);
        // Empty slots add an empty text, so the position tells the slot: a lone Common Gun in the
        // second gives [,Gun(Common),,].
        foreach (var slot in WeaponSlots)
            weapons.Add(GetSkillInSlot(slot) is { } skill ? $"{skill.Category}({skill.Rarity})" : "");

        return $"[{string.Join(',', weapons)}]";
    }

    private static int LevelOf(ProfileWeaponUpgrade? upgrade) => (int)(upgrade?.Damage ?? 0);

    private PlayerProfile? GetPlayerProfile() => _playerController.Exists() ? _playerController.Profile : null;

    /// <summary>
    /// Appends in the order of the given slots and does not clear the list, so a caller that reuses
    /// one has to empty it first.
    /// </summary>
    private void AddHeld(List<(InventorySlotType Slot, SkillProfile Skill)> items, ReadOnlySpan<InventorySlotType> slots)
    {
        foreach (var slot in slots)
        {
            if (GetSkillInSlot(slot) is { } skill)
                items.Add((slot, skill));
        }
    }
}
