using Game.Match.Drops;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Reporting;

namespace Game.Match.Inventory;

/// <summary>Takes the weapons of a player who waits for his return, and gives simple ones to who has returned.</summary>
public static class RespawnWeapons
{
    extension(GameInventoryController inventory)
    {
        /// <summary>Empties the slots for weapons. Unique ones can be won back from the ground.</summary>
        public void RespawnDrop()
        {
            foreach (var weapon in inventory.WeaponSkills)
            {
                if (weapon.Skill is not { } skill)
                    continue;

                var skillObject = skill.Rarity == SkillRarity.Unique ? inventory.BuildSkillObject(weapon) : null;
                if (skillObject.Exists())
                    inventory.DropSkillByRarity(skillObject, SkillRarity.Unique);

                inventory.RemoveSkillInSlot(weapon.Slot);
            }
        }

        /// <summary>On the server, lets a new skill fall near the owner.</summary>
        public void DropSkillByRarity(SkillObject skillObj, SkillRarity rarity)
        {
            if (GameCore.IsServer && skillObj.GetSharedProfile(rarity) is { } skill)
                DroppableSpawner.Drop(skill, inventory.Transform.Position, DropOrigin.Death);
        }

        /// <summary>Gives the owner two simple weapons of its own kinds.</summary>
        public void ResetWeapon()
        {
            var weapons = inventory.WeaponSkills;
            weapons.Shuffle(GameCore.Tick);
            inventory.AddWeaponFromWeaponAndRarity(weapons[0], SkillRarity.Uncommon);
            inventory.AddWeaponFromWeaponAndRarity(weapons[^1], SkillRarity.Uncommon);
        }

        /// <summary>Gives the owner a new weapon of the kind that a slot holds or accepts.</summary>
        public void AddWeaponFromWeaponAndRarity((SkillProfile? Skill, InventorySlotType Slot) weapon, SkillRarity rarity)
        {
            var skillObject = inventory.BuildSkillObject(weapon);
            if (skillObject.Exists() && skillObject.GetSharedProfile(rarity) is { } skill)
                inventory.AddSkill(skill, out _);
        }

        /// <summary>The plainest skill of a weapon's kind; none, and a report, when content has none.</summary>
        public SkillObject? BuildSkillObject((SkillProfile? Skill, InventorySlotType Slot) weapon)
        {
            try
            {
                return GameCore.Config.SkillsConfig.GetFirstSubCategorySkillObject(weapon.Skill?.Category ?? inventory.GetSupportedCategory(weapon.Slot));
            }
            catch (Exception exception)
            {
                ObservabilityToolsWrapper.RecordException(exception);
                return null;
            }
        }
    }
}
