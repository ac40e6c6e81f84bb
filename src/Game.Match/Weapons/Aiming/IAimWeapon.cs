using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Follows how its character aims a skill.</summary>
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

    /// <summary>A slot has another skill, or none.</summary>
    void UpdateWeapon(InventorySlotType slotType, SkillProfile? skillProfile, bool forceCreate)
    {
    }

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
