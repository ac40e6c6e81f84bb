using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>Turns a character to where its player aims a weapon.</summary>
public class AimGameInputSystem(GameInventoryController inventory, AimGameInput aim, SceneObject playerSceneObject, uint playerNetId)
    : GameInputSystem(playerSceneObject, playerNetId)
{
    public override bool RunOnClientExecutor => true;

    protected GameInventoryController Inventory => inventory;

    /// <summary>What is aimed; none when the slot has been emptied since.</summary>
    protected SkillProfile? Skill => inventory.GetSkillInSlot(aim.SlotType);

    public override void ExecuteLogic()
    {
        if (!IsServer)
            return;

        inventory.UpdateLastWeapon(aim.SlotType);
        BroadcastRotation(changeWeapon: false);
    }

    public override void ExecutePosNotify() => BroadcastRotation(changeWeapon: true);

    protected void BroadcastRotation(bool changeWeapon)
    {
        if (Skill is not { } skill)
            return;

        foreach (var aimed in _sceneObject.GetComponents<IAimWeapon>())
        {
            aimed.UpdateAimRotation(skill, aim.AimDir, aim.IsCancelling);
            if (changeWeapon)
                aimed.UpdateWeapon(aim.SlotType, skill, forceCreate: false);
        }
    }
}
