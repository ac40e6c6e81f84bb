/*
 * Maps inventory slots to what the lock and cooldown code needs: whether a slot holds a weapon,
 * and which lock origin aiming its skill uses.
 */
namespace Game.Match.Inventory;

public static class InventorySlotTypeExtension
{
    /// <summary>
    /// The four values are named singly because FourthWeapon is 10, apart from 2 to 4; a range test
    /// would also accept consumables and med kits.
    /// </summary>
    public static bool IsWeapon(this InventorySlotType slot) =>
        slot is InventorySlotType.FirstWeapon or InventorySlotType.SecondWeapon or InventorySlotType.ThirdWeapon or InventorySlotType.FourthWeapon;

    /// <summary>The lock on other skills while the slot's skill is aimed.</summary>
    public static LockOrigin ToAimLockOrigin(this InventorySlotType slot)
    {
        switch (slot)
        {
            case InventorySlotType.Special: return LockOrigin.SpecialAim;
            case InventorySlotType.FirstWeapon: return LockOrigin.FirstWeaponAim;
            case InventorySlotType.SecondWeapon: return LockOrigin.SecondWeaponAim;
            case InventorySlotType.ThirdWeapon: return LockOrigin.ThirdWeaponAim;
            case InventorySlotType.FourthWeapon: return LockOrigin.FourthWeaponAim;
            case InventorySlotType.FirstConsumable: return LockOrigin.FirstConsumableAim;
            case InventorySlotType.SecondConsumable: return LockOrigin.SecondConsumableAim;
            case InventorySlotType.ThirdConsumable: return LockOrigin.ThirdConsumableAim;
            // None, both med kits and TriggeredAbility end here: the error is logged, and the
            // caller still gets Unknown.
            default:
                Log.Error($"Aiming LockOrigin not found for InventorySlotType {slot}");
                return LockOrigin.Unknown;
        }
    }
}
