using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>
/// Uses the special, or the item in a slot. Skills that need a direction are aimed with the stick; others start when it is pressed.
/// </summary>
/// <remarks>Another press cancels a special that allows it. Some specials become stronger the longer they are held.</remarks>
public sealed partial class AbilityControl : SkillControl
{
    private const float ShortestPushSquared = 1e-4f;

    /// <summary>
    /// Length of the direction when the stick is centred. It is not zero, so that the skill uses the direction in which the animal looks.
    /// </summary>
    private const float RestingPush = 0.01f;

    [Field] private FloatingJoystick? _moveJoystick;

    /// <summary>When the player pressed a special that charges until it is released.</summary>
    private double? _chargingSince;

    private bool IsSpecial => Slot == InventorySlotType.Special;

    protected override void Press(GameInventoryController? inventory)
    {
        _chargingSince = null;
        if (!IsSpecial || !inventory.Exists() || inventory.GetSkillInSlot(Slot) is not { IsJoystickEnabled: false } special)
            return;

        if (inventory.IsInventoryInBufferMode)
        {
            Refuse();
        }
        else if (inventory.CanUseSkill(Slot))
        {
            if (special.SubCategory == SkillSubCategory.ChargedDash)
                _chargingSince = Runtime.Current.Time.Now;

            Input.SpecialInputDown(null);
        }
        else
        {
            CancelOrRefuse(inventory);
        }
    }

    protected override void LetGo(GameInventoryController? inventory)
    {
        if (_chargingSince is { } start && inventory.Exists() && inventory.CanUseSkill(Slot))
            Input.SpecialInputUp(_moveJoystick.Exists() ? _moveJoystick.Direction : Vector2.Zero, (float)(Runtime.Current.Time.Now - start));

        _chargingSince = null;
        if (inventory.Exists())
            StopAiming(inventory, isCancelled: true);

        IsAiming = false;
    }

    protected override void Hold(GameInventoryController inventory)
    {
        if (inventory.GetSkillInSlot(Slot) is not { IsJoystickEnabled: true } skill || !inventory.CanUseSkill(Slot))
        {
            StopAiming(inventory, isCancelled: true);
            return;
        }

        var direction = Aim(Direction);
        var isCancelling = Joystick.IsCancelling() && skill.CanCancelHintOnJoystickCenter;
        IsAiming |= Joystick.IsDragging || inventory.IsDynamicAimSkill(Slot);
        if (inventory.IsDynamicAimSkill(Slot))
            Input.AddDynamicAimInput(direction, Slot, isCancelling, Joystick.IsDragging);
        else if (Joystick.IsDragging)
            Input.GenericAimInput(direction, Slot, isCancelling, canUse: true);
    }

    protected override void Tap(GameInventoryController inventory)
    {
        if (inventory.GetSkillInSlot(Slot) is not { } skill)
            Refuse("gameplay_message_no_consumable", () => !inventory.HasSkillInSlot(Slot));
        else if (!skill.IsJoystickEnabled)
            UseWithoutAim(inventory);
        else if (!inventory.CanUseSkill(Slot))
            CancelOrRefuse(inventory);
        else
        {
            StopAiming(inventory, isCancelled: false);
            Input.AutoAimInput(Slot);
        }
    }

    protected override void Release(GameInventoryController inventory, Vector2 direction, bool isCancelled)
    {
        if (inventory.GetSkillInSlot(Slot) is not { IsJoystickEnabled: true } skill)
        {
            Tap(inventory);
            return;
        }

        if (!inventory.CanUseSkill(Slot))
        {
            if (!IsAiming)
                CancelOrRefuse(inventory);

            return;
        }

        isCancelled &= skill.CanCancelHintOnJoystickCenter;
        StopAiming(inventory, isCancelled);
        Input.GenericInput(Aim(direction), Slot, isCancelled);
    }

    /// <summary>Uses an item. A special was already used when the finger touched the stick.</summary>
    private void UseWithoutAim(GameInventoryController inventory)
    {
        if (IsSpecial)
            return;

        if (inventory.CanUseSkill(Slot))
            Input.UseConsumableInput(Slot, Vector2.Zero);
        else
            RefuseNow(inventory);
    }

    private void CancelOrRefuse(GameInventoryController inventory)
    {
        if (IsSpecial && inventory.CanCancelSkill(Slot))
            Input.SpecialCanceled();
        else
            RefuseNow(inventory);
    }

    private void StopAiming(GameInventoryController inventory, bool isCancelled)
    {
        if (!IsAiming)
            return;

        IsAiming = false;
        if (inventory.IsDynamicAimSkill(Slot))
            Input.AddStopAimDynamicInput(Slot, isCancelled);
        else
            Input.AddStopGenericAimingInput(Slot, isCancelled);
    }

    private Vector2 Aim(Vector2 push) => push.LengthSquared() < ShortestPushSquared ? Input.Behaviour!.Forward * RestingPush : push;
}
