/*
 * Ends a dynamic aim in two steps. ExecuteLogic stops the rotation, releases the AimDynamic locks
 * on the server and destroys the AimDynamicController, unless a delayed shot still needs it.
 * ExecutePosNotify then hides the hints and the dynamic aim, and reports a cancelled aim to the
 * IAimWeapon components.
 */
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Ends the aim of a skill whose aim changes over time.</summary>
[CarriesOut(InputType.AimHideDynamic)]
public sealed class AimHideDynamicGameInputSystem : AimHideGameInputSystem<AimHideDynamicGameInput>
{
    private const int BiteTicks = 60;

    public override void ExecuteLogic()
    {
        base.ExecuteLogic();
        // Without a movement controller, the locks and the AimDynamicController are both left as
        // they are.
        if (!Movement.Exists())
            return;

        if (IsServer)
            Unlock(Movement);

        // A delayed shot with a dynamic radius still needs the radius of the aim, so that its controller remains until the shot.
        if (PlayerObject.GetComponent<AimDynamicController>() is { } controller
            && (Input.Cancelled || Input.TickToHide > 0 || controller.Profile.SkillAimType != SkillAimType.DynamicRadius))
            controller.DestroyController();
    }

    public override void ExecutePosNotify()
    {
        base.ExecutePosNotify();
        if (Inventory.GetSkillInSlot(Input.SlotType) is not { } skill)
            return;

        foreach (var aimed in PlayerObject.GetComponents<IAimWeapon>())
            aimed.HideDynamicAim(skill);

        if (Input.Cancelled)
            Cancel(skill);
    }

    private void Unlock(MovementController movement)
    {
        // Both locks are released with the same TickToHide, and before the slot is read, so that
        // an emptied slot cannot keep the player locked.
        movement.UnlockMovement(LockOrigin.AimDynamic, Input.TickToHide);
        Inventory.UnlockInventory(LockOrigin.AimDynamic, Input.TickToHide);
        if (Inventory.GetSkillInSlot(Input.SlotType) is not { } skill)
            return;

        if (Input.Cancelled)
        {
            Cancel(skill);
        }
        else if (skill.SubCategory == SkillSubCategory.ChargedBite)
        {
            // A charged bite that was not cancelled locks movement and inventory again, under an
            // origin separate from the aim's.
            movement.LockMovement(LockOrigin.ChargedBiteBuffer, BiteTicks, int.MaxValue);
            Inventory.LockInventory(LockOrigin.ChargedBiteBuffer, BiteTicks, int.MaxValue);
        }
    }
}
