/*
 * Starts an AimDynamicController on the player object with the first input of an aim and feeds it
 * the later ones, while the controller itself changes the value over time. Setup clears the flags
 * of the previous input, so PreExecute must come after it and before Validate, which relies on its
 * answer. ExecuteLogic starts or updates the aim, and ExecutePosNotify shows a dragging player the
 * hint at the value reached.
 */
using Game.Match.Animals;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Skills;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Aims a skill whose angle, range or radius changes over time.</summary>
[CarriesOut(InputType.AimDynamic)]
public sealed class AimDynamicGameInputSystem : AimGameInputSystem, ICarriesOut<AimDynamicGameInput>
{
    private const int UntilUnlocked = -1;

    private bool _isDragging;
    private bool _couldAim;

    /// <summary>A tap aims and shoots at once. The shot behind the aim in the queue has spent the weapon by the time the aim runs.</summary>
    public override void PreExecute() => _couldAim = Inventory.CanAimSkill(Input.SlotType);

    public override bool Validate(out NetworkErrorType error) => base.Validate(out error) && (_couldAim || Inventory.CanAimSkill(Input.SlotType));

    public override void ExecuteLogic()
    {
        if (!Movement.Exists() || Skill is not { } skill)
            return;

        if (IsServer)
            Inventory.UpdateLastWeapon(Input.SlotType);

        var controller = PlayerObject.GetComponent<AimDynamicController>();
        if (controller.Exists())
        {
            // An ended aim remains for 0.1 seconds, and inputs that arrive in that time are
            // dropped instead of starting a new one.
            if (controller.MarkedForDestruction)
                return;

            // This input only ends the aim of the other skill. A new aim needs a further input
            // after the old controller is gone.
            if (controller.Profile.Category != skill.Category)
            {
                controller.DestroyController();
                return;
            }
        }
        else
        {
            controller = StartAim(skill, Movement);
        }

        if (skill.SkillAimType == SkillAimType.DynamicRange)
            PlayerObject.GetOrAddComponent<RangeCharge>().Reach(skill, controller.CurrentValue);

        // The controller's loop does nothing until it has an input, and takes the direction from
        // the latest one when it fires by itself.
        controller.UpdateInput(Input);
        if (IsServer)
            BroadcastRotation(changeWeapon: true);
    }

    public override void ExecutePosNotify()
    {
        var controller = PlayerObject.GetComponent<AimDynamicController>();
        if (Skill is not { } skill || (controller.Exists() && controller.Profile.Category != skill.Category))
            return;

        BroadcastRotation(changeWeapon: true);
        if (_isDragging)
            ShowHint(aimed => Narrow(aimed, controller));
    }

    public override void Setup(AimGameInput input)
    {
        base.Setup(input);
        (_isDragging, _couldAim) = (false, false);
    }

    public void Setup(AimDynamicGameInput input)
    {
        base.Setup(input.Aim);
        (_isDragging, _couldAim) = (input.IsDragging, false);
    }

    /// <summary>Copies the skill with the value that its aim has reached.</summary>
    private SkillProfile Narrow(SkillProfile skill, AimDynamicController? controller)
    {
        var copy = new SkillProfile(CreateHintSkill(skill).GetProfileData());
        if (!controller.Exists())
            return copy;

        switch (skill.SkillAimType)
        {
            case SkillAimType.DynamicRadius: copy.SkillData.Set(controller.CurrentValue, NetworkDataType.Radius); break;
            case SkillAimType.DynamicRange: copy.SkillData.Set(controller.CurrentValue, NetworkDataType.Range); break;
            // The angle is stored as a short. Rounding makes 22.6 into 23, where the cast alone
            // would give 22.
            case SkillAimType.DynamicAngle: copy.SkillData.Set((short)MathF.Round(controller.CurrentValue), NetworkDataType.Angle); break;
        }

        return copy;
    }

    private AimDynamicController StartAim(SkillProfile skill, MovementController movement)
    {
        // A radius aim never locks movement here; angle and range aims do, unless the skill allows
        // moving. A range aim locks the inventory in either case.
        if (IsServer && skill.SkillAimType != SkillAimType.DynamicRadius && !skill.CanMoveWhileAiming)
            movement.LockMovement(LockOrigin.AimDynamic, UntilUnlocked, Input.Tick);
        if (IsServer && skill.SkillAimType == SkillAimType.DynamicRange)
            Inventory.LockInventory(LockOrigin.AimDynamic, UntilUnlocked, Input.Tick);

        var controller = PlayerObject.AddComponent<AimDynamicController>();
        controller.Setup(PlayerObject.GetComponent<GameInputController>()!, skill, Tick, AimTimePercent, movement);
        return controller;
    }

    /// <summary>
    /// A factor, not a percentage: with 0.5, a Duration of 1000 gives 1000 * 0.5 * 0.02 = 10 ticks
    /// instead of 20. Without a modifier it is 1.
    /// </summary>
    private float AimTimePercent => PlayerObject.GetComponent<IAimTimeModifier>() is { } special ? special.AimTimeModifier : 1;
}
