using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Ends the aim of a skill that changes while it is aimed.</summary>
public sealed class AimHideDynamicGameInputSystem(
    MovementController movement, GameInventoryController inventory, AimHideDynamicGameInput hide, SceneObject playerSceneObject, uint playerNetId)
    : AimHideGameInputSystem(playerSceneObject, playerNetId)
{
    private const int BiteTicks = 60;

    public override void ExecuteLogic()
    {
        if (IsServer)
            Unlock();

        if ((hide.Cancelled || hide.TickToHide > 0) && _sceneObject.GetComponent<AimDynamicController>() is { } controller)
            controller.DestroyController();
    }

    public override void ExecutePosNotify()
    {
        base.ExecutePosNotify();
        if (inventory.GetSkillInSlot(hide.SlotType) is not { } skill)
            return;

        foreach (var aimed in _sceneObject.GetComponents<IAimWeapon>())
            aimed.HideDynamicAim(skill);

        if (hide.Cancelled)
            Cancel(skill);
    }

    private void Unlock()
    {
        movement.UnlockMovement(LockOrigin.AimDynamic, hide.TickToHide);
        inventory.UnlockInventory(LockOrigin.AimDynamic, hide.TickToHide);
        if (inventory.GetSkillInSlot(hide.SlotType) is not { } skill)
            return;

        if (hide.Cancelled)
        {
            Cancel(skill);
        }
        else if (skill.SubCategory == SkillSubCategory.ChargedBite)
        {
            movement.LockMovement(LockOrigin.ChargedBiteBuffer, BiteTicks, int.MaxValue);
            inventory.LockInventory(LockOrigin.ChargedBiteBuffer, BiteTicks, int.MaxValue);
        }
    }

    private void Cancel(SkillProfile skill)
    {
        foreach (var aimed in _sceneObject.GetComponents<IAimWeapon>())
            aimed.DraggedAimToCenter(skill);
    }
}
