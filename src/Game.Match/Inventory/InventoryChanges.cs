using System.Runtime.InteropServices;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>Changes several skills of an inventory at once. Changes of cooldowns only affect the machine that makes them.</summary>
public static class InventoryChanges
{
    extension(GameInventoryController inventory)
    {
        /// <summary>On the server, removes all skills except the special.</summary>
        public void RemoveAllSkills()
        {
            foreach (var slot in SkillSlots.All[1..])
                inventory.RemoveSkillInSlot(slot);
        }

        /// <summary>Shortens the remaining cooldowns of all weapons and the special by a share.</summary>
        public void ApplyCooldownReduction(float percentToReduce) =>
            Shorten(inventory, [InventorySlotType.Special, .. SkillSlots.Weapons], percentToReduce);

        /// <summary>Shortens the remaining cooldowns of some slots by a share.</summary>
        public void ApplyCooldownReductionOnSlots(float percentToReduce, List<InventorySlotType> slots) =>
            Shorten(inventory, CollectionsMarshal.AsSpan(slots), percentToReduce);

        public void ReduceSpecialCooldown(float percentToReduce) => Shorten(inventory, [InventorySlotType.Special], percentToReduce);

        public void SetSpecialCooldown(int nextAvailableTick) => inventory.GetSkillInSlot(InventorySlotType.Special)?.SetTick(nextAvailableTick);

        /// <summary>Makes the owner's special and weapons immune to a lock, also the weapons that they pick up from now on.</summary>
        public void AddLockOriginImmunityToAllSkills(LockOrigin newLock)
        {
            foreach (var slot in SkillSlots.Weapons)
            {
                // All weapons that the slot holds share this list.
                var behaviour = inventory.GetWeaponSkillBehaviour(slot);
                if (behaviour.Exists() && !behaviour.LockOriginImmunities.Contains(newLock))
                    behaviour.LockOriginImmunities.Add(newLock);
            }

            inventory.GetSkillInSlot(InventorySlotType.Special)?.AddLockOriginImmunity(newLock);
        }

        public void RemoveLockOriginImmunityFromAllSkills(LockOrigin oldLock)
        {
            // A weapon may be gone by now, but the behaviour of its slot is still immune.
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
