using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>Queries about the skills in an inventory.</summary>
public static class InventoryQueries
{
    extension(GameInventoryController inventory)
    {
        public bool SupportsCategory(SkillCategory category) => inventory.GetSlotsWithCategory(category).Count > 0;

        public List<InventorySlotType> GetFreeSlots(List<InventorySlotType> slots) => slots.FindAll(slot => !inventory.HasSkillInSlot(slot));

        /// <summary>The first skill of a category in the inventory, with its slot; null for none.</summary>
        public (SkillProfile Skill, InventorySlotType Slot)? GetAnySkillProfile(SkillCategory category)
        {
            foreach (var slot in inventory.GetSlotsWithCategory(category))
            {
                if (inventory.GetSkillInSlot(slot) is { } skill)
                    return (skill, slot);
            }

            return null;
        }

        /// <summary>The number of med-kits in the inventory.</summary>
        public int QuantityOfHealthKit() => CountHeld(inventory, SkillSlots.MedKits);

        public int GetWeaponsCount() => CountHeld(inventory, SkillSlots.Weapons);

        /// <summary>Adds the inventory's consumables to a list.</summary>
        public void GetAvailableConsumables(List<(InventorySlotType Slot, SkillProfile Skill)> availableItems) =>
            AddHeld(inventory, SkillSlots.Consumables, availableItems);

        /// <summary>Adds the inventory's med-kits to a list.</summary>
        public void GetAvailableMedkits(List<(InventorySlotType Slot, SkillProfile Skill)> availableItems) =>
            AddHeld(inventory, SkillSlots.MedKits, availableItems);

        /// <summary>The most charges of the slot's skill; 1 for an empty slot.</summary>
        public int GetMaxCharges(InventorySlotType slot) => inventory.GetSkillInSlot(slot) is { } skill ? skill.SkillData.Get<byte>(NetworkDataType.MaxCharges) : 1;

        public bool HasCooldown(InventorySlotType slot) => inventory.GetSkillInSlot(slot) is { } skill && skill.SkillData.Has<short>(NetworkDataType.Cooldown);

        /// <summary>Whether the first slot that accepts this kind of skill can be used.</summary>
        public bool CanUseSkill(SkillProfile skillProfile) =>
            inventory.GetSlotsWithCategory(skillProfile.Category) is [var slot, ..] && inventory.CanUseSkill(slot);

        public bool CanCancelSkill(InventorySlotType slot) => inventory.GetSkillInSlot(slot) is { IsCancellable: true };

        public bool CanCancelSkillInSlotByStartMoving(InventorySlotType slot) => inventory.GetSkillInSlot(slot) is { IsCancellableByMovement: true };

        public bool IsChanneling(InventorySlotType slot) => inventory.GetSkillInSlot(slot) is { IsChanneling: true };

        /// <summary>Whether the slot's skill shoots while it is aimed.</summary>
        public bool IsAimShootSkill(InventorySlotType slot) =>
            inventory.GetSkillInSlot(slot) is { } skill && inventory.GetWeaponStyle(skill.Category) == SkillCategory.MachineGun;

        /// <summary>Whether the angle, range or radius of the skill changes while it is aimed.</summary>
        public bool IsDynamicAimSkill(InventorySlotType slot) =>
            inventory.GetSkillInSlot(slot) is { SkillAimType: SkillAimType.DynamicAngle or SkillAimType.DynamicRange or SkillAimType.DynamicRadius };

        public bool IsJoystickEnabledSkill(InventorySlotType slot) =>
            slot.IsWeapon()
            || (slot is not (InventorySlotType.FirstMedKit or InventorySlotType.SecondMedKit) && inventory.GetSkillInSlot(slot) is { IsJoystickEnabled: true });

        /// <summary>Whether all med-kit slots are locked.</summary>
        public bool IsHealSkillLocked(int tick) => CountLocked(inventory, SkillSlots.MedKits, tick) == SkillSlots.MedKits.Length;

        /// <summary>Whether any weapon slot is locked.</summary>
        public bool AreWeaponSkillsLocked(int tick) => CountLocked(inventory, SkillSlots.Weapons, tick) > 0;

        /// <summary>Whether any consumable slot is locked.</summary>
        public bool IsConsumableSkillLocked(int tick) => CountLocked(inventory, SkillSlots.Consumables, tick) > 0;
    }

    private static int CountHeld(GameInventoryController inventory, ReadOnlySpan<InventorySlotType> slots)
    {
        var count = 0;
        foreach (var slot in slots)
            count += inventory.HasSkillInSlot(slot) ? 1 : 0;

        return count;
    }

    private static int CountLocked(GameInventoryController inventory, ReadOnlySpan<InventorySlotType> slots, int tick)
    {
        var count = 0;
        foreach (var slot in slots)
            count += inventory.IsSlotLocked(slot, tick) ? 1 : 0;

        return count;
    }

    private static void AddHeld(GameInventoryController inventory, ReadOnlySpan<InventorySlotType> slots, List<(InventorySlotType Slot, SkillProfile Skill)> items)
    {
        foreach (var slot in slots)
        {
            if (inventory.GetSkillInSlot(slot) is { } skill)
                items.Add((slot, skill));
        }
    }
}
