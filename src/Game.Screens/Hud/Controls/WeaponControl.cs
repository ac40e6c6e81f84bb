using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Skills;

namespace Game.Screens.Hud;

/// <summary>Shoots with the weapon in a slot. A shot shortly before the end of the cooldown is buffered until the weapon is ready.</summary>
public sealed partial class WeaponControl : SkillControl
{
    private const int BufferMargin = 4;

    private double _pressedAt;

    /// <summary>Raised after a shot, with the time of aiming in seconds.</summary>
    public event Action<double>? Shot;

    protected override bool IsAimed(SkillProfile skill) => true;

    protected override void Press(GameInventoryController? inventory) => _pressedAt = Runtime.Current.Time.Now;

    /// <summary>Cancels an aim that is still active when the stick is released by code, even if the weapon is not ready yet.</summary>
    protected override void LetGo(GameInventoryController? inventory)
    {
        if (inventory.Exists())
            StopAiming(inventory, isCancelled: true);

        IsAiming = false;
    }

    protected override void Hold(GameInventoryController inventory)
    {
        var canAim = inventory.CanAimSkill(Slot);
        if (!Joystick.IsDragging || Direction == Vector2.Zero || !canAim)
        {
            if (!canAim)
                StopAiming(inventory, Joystick.IsCancelling());

            return;
        }

        IsAiming = true;
        Input.AimWeapon(Direction, Slot, Joystick.IsCancelling());
    }

    protected override void Tap(GameInventoryController inventory)
    {
        if (inventory.CanUseSkill(Slot))
        {
            TellOfShot();
            Input.AutoAimInput(Slot);
        }
        else if (MayWait(inventory))
            Input.BufferInput(inventory.RemainingTimeToUseSkill(Slot) + BufferMargin, Input.Behaviour!.GetAutoAimDirection(Slot), Slot, canceled: false);
        else
            RefuseShot(inventory);
    }

    protected override void Release(GameInventoryController inventory, Vector2 direction, bool isCancelled)
    {
        isCancelled &= inventory.GetSkillInSlot(Slot) is { CanCancelHintOnJoystickCenter: true };
        if (!inventory.CanUseSkill(Slot))
        {
            if (isCancelled || !MayWait(inventory))
                StopAiming(inventory, isCancelled);
            else
                Input.BufferInput(inventory.RemainingTimeToUseSkill(Slot), direction, Slot, canceled: false);

            if (!isCancelled && !MayWait(inventory))
                RefuseShot(inventory);
        }
        else
        {
            if (!isCancelled)
                TellOfShot();

            Input.FireWeapon(direction, Slot, isCancelled);
        }

        IsAiming = false;
    }

    private void TellOfShot() => Shot?.Invoke(Runtime.Current.Time.Now - _pressedAt);

    /// <summary>Whether a shot can be buffered because the weapon is ready soon.</summary>
    private bool MayWait(GameInventoryController inventory) => inventory.CanAimSkill(Slot) && inventory.RemainingTimeToUseSkill(Slot) > 0;

    private void RefuseShot(GameInventoryController inventory)
    {
        if (!inventory.HasSkillInSlot(Slot))
            Refuse("gameplay_message_no_weapon", () => !inventory.HasSkillInSlot(Slot));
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
            Input.AddStopAimingInput(Slot, isCancelled);
    }
}
