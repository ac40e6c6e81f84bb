using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Ends the aim of a special or a consumable.</summary>
public sealed class AimHideGenericGameInputSystem(
    GameInventoryController inventory, AimHideGenericGameInput hide, SceneObject playerSceneObject, uint playerNetId)
    : AimHideGameInputSystem(playerSceneObject, playerNetId)
{
    public override void ExecuteLogic()
    {
        if (!IsServer)
            return;

        StopAimRotation();
        if (hide.Cancelled && inventory.GetSkillInSlot(hide.SlotType) is { } skill)
            Cancel(skill);
    }

    public override void ExecutePosNotify()
    {
        StopAimRotation();
        if (inventory.GetSkillInSlot(hide.SlotType) is not { } skill)
            return;

        if (skill.LockWeaponsOnAim)
            inventory.UnlockInventory(LockOriginExtension.ToLock(skill.SubCategory), 0);

        foreach (var aimed in _sceneObject.GetComponents<IAimWeapon>())
            aimed.HideGenericAim(skill);

        if (hide.Cancelled)
            Cancel(skill);
    }

    private void Cancel(SkillProfile skill)
    {
        foreach (var aimed in _sceneObject.GetComponents<IAimWeapon>())
            aimed.DraggedAimToCenter(skill);
    }
}
