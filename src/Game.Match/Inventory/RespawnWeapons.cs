using Game.Match.Drops;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Collections;
using Game.Platform.Reporting;

namespace Game.Match.Inventory;

/// <summary>Removes the weapons of a killed player who will respawn, and gives simple ones after the respawn.</summary>
public static class RespawnWeapons
{
    extension(GameInventoryController inventory)
    {
        /// <summary>Empties the weapon slots. Unique weapons fall to the ground, where players can win them back.</summary>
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

        /// <summary>On the server, drops a new skill near the owner.</summary>
        public void DropSkillByRarity(SkillObject skillObj, SkillRarity rarity)
        {
            if (GameCore.IsServer && skillObj.GetSharedProfile(rarity) is { } skill)
                DroppableSpawner.Drop(skill, inventory.Transform.Position, DropOrigin.Death);
        }

        /// <summary>Gives the owner two simple weapons of kinds that the character uses.</summary>
        public void ResetWeapon()
        {
            var weapons = inventory.WeaponSkills;
            weapons.Shuffle(GameCore.Tick);
            inventory.AddWeaponFromWeaponAndRarity(weapons[0], SkillRarity.Uncommon);
            inventory.AddWeaponFromWeaponAndRarity(weapons[^1], SkillRarity.Uncommon);
        }

        /// <summary>Gives the owner a new weapon of the kind that a slot holds or, if empty, accepts.</summary>
        public void AddWeaponFromWeaponAndRarity((SkillProfile? Skill, InventorySlotType Slot) weapon, SkillRarity rarity)
        {
            var skillObject = inventory.BuildSkillObject(weapon);
            if (skillObject.Exists() && skillObject.GetSharedProfile(rarity) is { } skill)
                inventory.AddSkill(skill, out _);
        }

        /// <summary>The basic skill of a weapon's kind; null, with a report, when the content has none.</summary>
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
