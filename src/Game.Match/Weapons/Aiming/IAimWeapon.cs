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

    /// <summary>Called when a weapon fires, which may be while an earlier attack still locks another weapon and direction.</summary>
    void PointWeapon(InventorySlotType slotType, SkillProfile skillProfile, Vector2 direction) => UpdateWeapon(slotType, skillProfile, forceCreate: false);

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
