using Game.Match.Animals;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Sound;

namespace Game.Match.Inventory;

/// <summary>Queries about the weapons of an inventory, and about the way in which its owner's character uses them.</summary>
public static class WeaponQueries
{
    extension(GameInventoryController inventory)
    {
        public SkillCategory FirstWeaponSkill => inventory.GetSupportedCategory(InventorySlotType.FirstWeapon);
        public SkillCategory SecondWeaponSkill => inventory.GetSupportedCategory(InventorySlotType.SecondWeapon);
        public SkillCategory ThirdWeaponSkill => inventory.GetSupportedCategory(InventorySlotType.ThirdWeapon);
        public SkillCategory FourthWeaponSkill => inventory.GetSupportedCategory(InventorySlotType.FourthWeapon);

        /// <summary>The kinds of weapons that the owner's character uses, without that of an additional fourth slot.</summary>
        public List<SkillCategory> UsableWeaponCategories => [inventory.FirstWeaponSkill, inventory.SecondWeaponSkill, inventory.ThirdWeaponSkill];

        /// <summary>The weapon slots with their skills: the first three, even if empty, and the fourth if it is filled.</summary>
        public List<(SkillProfile? Skill, InventorySlotType Slot)> WeaponSkills
        {
            get
            {
                var weapons = new List<(SkillProfile?, InventorySlotType)>(SkillSlots.Weapons.Length);
                foreach (var slot in SkillSlots.Weapons)
                {
                    if (slot != InventorySlotType.FourthWeapon || inventory.HasSkillInSlot(slot))
                        weapons.Add((inventory.GetSkillInSlot(slot), slot));
                }

                return weapons;
            }
        }

        public (InventorySlotType Slot, SkillProfile? Skill) GetLastWeaponUsed()
        {
            var slot = inventory.LastWeaponUsed is > 0 and <= 4 ? SkillSlots.Weapons[inventory.LastWeaponUsed - 1] : InventorySlotType.None;
            return (slot, inventory.GetSkillInSlot(slot));
        }

        public bool IsWeaponUnique(SkillCategory category)
        {
            foreach (var slot in inventory.GetSlotsWithCategory(category))
            {
                if (slot.IsWeapon() && inventory.GetSkillInSlot(slot) is { Rarity: SkillRarity.Unique })
                    return true;
            }

            return false;
        }

        /// <summary>The weapons as text for analytics, such as [Bow(Rare),Gun(Common),,].</summary>
        public string GetWeaponsAnalytics()
        {
            var weapons = new List<string>(SkillSlots.Weapons.Length);
            foreach (var slot in SkillSlots.Weapons)
                weapons.Add(inventory.GetSkillInSlot(slot) is { } skill ? $"{skill.Category}({skill.Rarity})" : "");

            return $"[{string.Join(',', weapons)}]";
        }

        /// <summary>The skill object that gives a weapon its look in the owner's hands.</summary>
        public SkillObject GetWeaponLook(SkillProfile weapon)
        {
            var behaviour = inventory.GetWeaponBehaviourByCategory(weapon.Category);
            return behaviour.Exists() && behaviour.Look.Exists() ? behaviour.Look : GameCore.Config.SkillsConfig.GetSkillObject(weapon);
        }

        public SoundEvent GetSoundEvent(SkillCategory weaponCategory, SoundType type)
        {
            var behaviour = inventory.GetWeaponBehaviourByCategory(weaponCategory);
            return behaviour.Exists() ? behaviour.GetSoundEvent(type) : default;
        }
    }
}
