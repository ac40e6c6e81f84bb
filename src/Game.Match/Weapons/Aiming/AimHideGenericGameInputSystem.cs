/*
 * Ends the aim of a special or a consumable, replacing both base methods so that a cancelled aim
 * is also reported to the IAimWeapon components.
 */
using Game.Match.Input;
using Game.Match.Inventory;

namespace Game.Match.Weapons;

/// <summary>Ends the aim of a special or a consumable.</summary>
[CarriesOut(InputType.AimHideGeneric)]
public sealed class AimHideGenericGameInputSystem : AimHideGameInputSystem<AimHideGenericGameInput>
{
    public override void ExecuteLogic()
    {
        if (!IsServer)
            return;

        StopAimRotation();
        if (Input.Cancelled && Inventory.GetSkillInSlot(Input.SlotType) is { } skill)
            Cancel(skill);
    }

    public override void ExecutePosNotify()
    {
        StopAimRotation();
        HideHints();
        if (Inventory.GetSkillInSlot(Input.SlotType) is not { } skill)
            return;

        // Counterpart of the lock in AimGenericGameInputSystem.ExecutePosNotify. Both must use the
        // origin from ToLock, or the inventory would stay locked after the aim.
        if (skill.LockWeaponsOnAim)
            Inventory.UnlockInventory(LockOriginExtension.ToLock(skill.SubCategory), 0);

        foreach (var aimed in PlayerObject.GetComponents<IAimWeapon>())
            aimed.HideGenericAim(skill);

        if (Input.Cancelled)
            Cancel(skill);
    }
}
