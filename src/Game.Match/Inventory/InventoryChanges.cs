using System.Runtime.InteropServices;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>Changes to several skills of an inventory at once. Those of cooldowns concern the side that makes them.</summary>
public static class InventoryChanges
{
    extension(GameInventoryController inventory)
    {
        /// <summary>On the server, leaves the owner nothing but its special.</summary>
        public void RemoveAllSkills()
        {
            foreach (var slot in SkillSlots.All[1..])
                inventory.RemoveSkillInSlot(slot);
        }

        /// <summary>Takes a share off what is left of the cooldowns of all weapons and the special.</summary>
        public void ApplyCooldownReduction(float percentToReduce) =>
            Shorten(inventory, [InventorySlotType.Special, .. SkillSlots.Weapons], percentToReduce);

        /// <summary>The same for some slots.</summary>
        public void ApplyCooldownReductionOnSlots(float percentToReduce, List<InventorySlotType> slots) =>
            Shorten(inventory, CollectionsMarshal.AsSpan(slots), percentToReduce);

        public void ReduceSpecialCooldown(float percentToReduce) => Shorten(inventory, [InventorySlotType.Special], percentToReduce);

        public void SetSpecialCooldown(int nextAvailableTick) => inventory.GetSkillInSlot(InventorySlotType.Special)?.SetTick(nextAvailableTick);

        /// <summary>Lets the owner use its weapons and its special in spite of an origin.</summary>
        public void AddLockOriginImmunityToAllSkills(LockOrigin newLock)
        {
            foreach (var slot in SkillSlots.Weapons)
                inventory.GetSkillInSlot(slot)?.AddLockOriginImmunity(newLock);

            inventory.GetSkillInSlot(InventorySlotType.Special)?.AddLockOriginImmunity(newLock);
        }

        public void RemoveLockOriginImmunityFromAllSkills(LockOrigin oldLock)
        {
            // A weapon may be gone since, but its slot is still immune.
            foreach (var slot in SkillSlots.Weapons)
            {
                var behaviour = inventory.GetWeaponSkillBehaviour(slot);
                if (behaviour.Exists())
                    behaviour.LockOriginImmunities.Remove(oldLock);
            }

            inventory.GetSkillInSlot(InventorySlotType.Special)?.RemoveLockOriginImmunity(oldLock);
        }
    }

    private static void Shorten(GameInventoryController inventory, ReadOnlySpan<InventorySlotType> slots, float share)
    {
        foreach (var slot in slots)
            inventory.GetSkillInSlot(slot)?.ApplyCooldownReduction(share);
    }
}
