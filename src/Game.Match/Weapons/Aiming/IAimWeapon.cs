using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Observes the aims of its character.</summary>
public interface IAimWeapon
{
    void StopAimRotationImmediately()
    {
    }

    void StopAimRotation()
    {
    }

    void UpdateAimRotation(SkillProfile skillProfile, Vector2 dir, bool isCancelling)
    {
    }

    void ForceAimRotation(Vector2 dir)
    {
    }

    void LockAllRotationChange()
    {
    }

    void UnlockAllRotationChange()
    {
    }

    /// <summary>Called when the skill of a slot has changed; null for an empty slot.</summary>
    void UpdateWeapon(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate)
    {
    }

    /// <summary>Called when a weapon fires. The character takes it into the hand even while an earlier attack still holds another one.</summary>
    void TakeInHand(InventorySlotType slotType, SkillProfile skillProfile) => UpdateWeapon(slotType, skillProfile, forceCreate: false);

    void LockWeaponChange()
    {
    }

    void UnlockWeaponChange()
    {
    }

    void HideDynamicAim(SkillProfile skillProfile)
    {
    }

    void HideGenericAim(SkillProfile skillProfile)
    {
    }

    void DraggedAimToCenter(SkillProfile skillProfile)
    {
    }
}
