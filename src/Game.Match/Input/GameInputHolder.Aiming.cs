using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <remarks>The local client shows every movement of the aim at once. Other clients receive it five times a second.</remarks>
public sealed partial class GameInputHolder
{
    private int _lastTickAim;
    private int _lastTickAimShoot;
    private int _lastTickCancelAim;

    /// <summary>Aims a weapon with the kind of aim that it uses.</summary>
    public void AimWeapon(Vector2 direction, InventorySlotType slot, bool isCancelling)
    {
        if (!_inventoryController.Exists())
            return;

        // A dynamic aim only begins once the weapon is ready. Until then the hint is shown like those of other weapons.
        var canUse = _inventoryController.CanUseSkill(slot);
        if (_inventoryController.IsAimShootSkill(slot))
            AddAimShootInput(direction, slot, isCancelling);
        else if (canUse && _inventoryController.IsDynamicAimSkill(slot))
            AddDynamicAimInput(direction, slot, isCancelling, isDragging: true);
        else
            AimInput(direction, slot, isCancelling, canUse);
    }

    /// <summary>Fires a weapon that is ready, unless the player cancels.</summary>
    public void FireWeapon(Vector2 direction, InventorySlotType slot, bool isCancelled)
    {
        if (!_inventoryController.Exists())
            return;

        if (_inventoryController.IsAimShootSkill(slot))
        {
            AddStopAimShootInput(slot, direction, isCancelled);
            return;
        }

        // Shoots before the aim ends, because the shot uses the state of the aim.
        ShootInput(direction, slot, isCancelled);
        if (_inventoryController.IsDynamicAimSkill(slot))
            AddStopAimDynamicInput(slot, isCancelled);
        else
            AddStopAimingInput(slot, isCancelled);
    }

    public void AimInput(Vector2 direction, InventorySlotType slot, bool isCancelling, bool canUse)
    {
        if (MayAim(isCancelling))
            Aim(new AimGameInput(new AimedSlot(slot, direction, isCancelling, canUse), Tick), isCancelling);
    }

    /// <summary>Aims a special or a consumable.</summary>
    public void GenericAimInput(Vector2 direction, InventorySlotType slot, bool isCancelling, bool canUse)
    {
        if (MayAim(isCancelling))
            Aim(new AimGenericGameInput(new AimedSlot(slot, direction, isCancelling, canUse), Tick), isCancelling);
    }

    /// <summary>Aims a skill whose aim changes over time.</summary>
    public void AddDynamicAimInput(Vector2 direction, InventorySlotType slot, bool canceled, bool isDragging)
    {
        if (MayAim(canceled))
            Aim(new AimDynamicGameInput(new AimedSlot(slot, direction, canceled), Tick, isDragging), canceled);
    }

    /// <summary>Aims a weapon that fires bursts. Other clients receive this aim in each tick.</summary>
    public void AddAimShootInput(Vector2 direction, InventorySlotType slot, bool canceled)
    {
        if (!MayAim(canceled))
            return;

        // Sent at most once a tick: the server would run the shot only after all aims that a high frame rate had sent before it.
        var isDue = _lastTickAimShoot != Tick;
        if (Behaviour!.AddInput(new AimShootGameInput(new AimedSlot(slot, direction, canceled), Tick), sendToServer: isDue, serverValidation: false))
            _lastTickAimShoot = Tick;
    }

    public void AddStopAimingInput(InventorySlotType slot, bool cancelled) => StopAiming(new AimHideGameInput(DelayOfHiding(slot)));

    public void AddStopGenericAimingInput(InventorySlotType slot, bool cancelled) =>
        StopAiming(new AimHideGenericGameInput(slot, DelayOfHiding(slot), cancelled));

    /// <summary>Fires a burst unless it is cancelled.</summary>
    public void AddStopAimShootInput(InventorySlotType slot, Vector2 direction, bool canceled)
    {
        if (!ValidateInput())
            return;

        _lastTickCancelAim = Tick;
        Behaviour!.AddInput(new AimShootCancelGameInput(slot, direction, canceled), sendToServer: true, serverValidation: false);
    }

    public void AddStopAimDynamicInput(InventorySlotType slot, bool canceled) =>
        StopAiming(new AimHideDynamicGameInput(slot, canceled, Tick + DelayOfHiding(slot)));

    /// <summary>Whether an aim may begin. An aim that has just ended does not begin again in the same tick.</summary>
    private bool MayAim(bool isCancelling) => ValidateInput() && (isCancelling || _lastTickCancelAim < Tick);

    private void Aim<T>(T input, bool isCancelling) where T : struct, IGameInput<T>
    {
        if (isCancelling)
            _lastTickCancelAim = Tick;

        var isDue = Tick - _lastTickAim >= GameConstants.TicksPerAimUpdate;
        if (Behaviour!.AddInputInBuffer(input, sendToServer: isDue) && isDue)
            _lastTickAim = Tick;
    }

    /// <summary>Ends an aim. The input goes through the buffer, or it would arrive before the aims of the same tick.</summary>
    private void StopAiming<T>(T input) where T : struct, IGameInput<T>
    {
        if (!ValidateInput())
            return;

        _lastTickCancelAim = Tick;
        Behaviour!.AddInputInBuffer(input, sendToServer: true);
    }
}
