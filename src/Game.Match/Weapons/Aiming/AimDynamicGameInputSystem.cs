using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Weapons;

/// <summary>Aims a skill whose angle, range or radius changes the longer it is aimed.</summary>
public sealed class AimDynamicGameInputSystem(
    GameInventoryController inventory,
    MovementController movement,
    GameInputController inputController,
    AimDynamicGameInput aim,
    SceneObject playerSceneObject,
    uint playerNetId)
    : AimGameInputSystem(inventory, aim, playerSceneObject, playerNetId)
{
    private const int UntilUnlocked = -1;

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && Inventory.CanAimSkill(aim.SlotType);

    public override void ExecuteLogic()
    {
        if (IsServer)
            Inventory.UpdateLastWeapon(aim.SlotType);
        if (Skill is not { } skill)
            return;

        var controller = _sceneObject.GetComponent<AimDynamicController>();
        if (controller.Exists())
        {
            if (controller.MarkedForDestruction)
                return;

            if (controller.Profile.Category != skill.Category)
            {
                controller.DestroyController();
                return;
            }
        }
        else
        {
            controller = StartAim(skill);
        }

        if (skill.SkillAimType == SkillAimType.DynamicRange)
            skill.SkillData.Set(controller.CurrentValue, NetworkDataType.Range);

        controller.UpdateInput(aim);
        if (IsServer)
            BroadcastRotation(changeWeapon: true);
    }

    public override void ExecutePosNotify()
    {
        if (Skill is { } skill && (_sceneObject.GetComponent<AimDynamicController>() is not { } controller || controller.Profile.Category == skill.Category))
            BroadcastRotation(changeWeapon: true);
    }

    private AimDynamicController StartAim(SkillProfile skill)
    {
        if (IsServer && skill.SkillAimType != SkillAimType.DynamicRadius && !skill.CanMoveWhileAiming)
            movement.LockMovement(LockOrigin.AimDynamic, UntilUnlocked, aim.Tick);
        if (IsServer && skill.SkillAimType == SkillAimType.DynamicRange)
            Inventory.LockInventory(LockOrigin.AimDynamic, UntilUnlocked, aim.Tick);

        var controller = _sceneObject.AddComponent<AimDynamicController>();
        controller.Setup(inputController, skill, Tick, AimTimePercent, movement);
        return controller;
    }

    /// <summary>Who sees farther takes another time to aim.</summary>
    private float AimTimePercent =>
        _sceneObject.GetComponent<WideRangeController>() is { IsSpecialActive: true } && Inventory.GetSkillInSlot(InventorySlotType.Special) is { } special
            ? special.SkillData.Get<float>(NetworkDataType.Speed) / 100
            : 1;
}
