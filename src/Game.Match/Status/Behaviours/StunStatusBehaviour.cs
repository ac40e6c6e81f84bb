/*
 * Locks the carrier's movement, inventory or both when an application becomes active, and unlocks
 * them when it stops. The two flags choose the locks independently, and Origin identifies them to
 * the controllers. The status data holds only the carrier, whose components are looked up again
 * for each call.
 */
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Movement;

namespace Game.Match.Status;

/// <summary>Prevents the carrier from moving, from using skills, or from both.</summary>
public sealed partial class StunStatusBehaviour : StatusBehaviour
{
    /// <summary>
    /// The locks get no end of their own, since the status's duration may still change after
    /// OnApply. OnRemove is what lifts them.
    /// </summary>
    private const int UntilUnlocked = -1;

    [Field] public bool ApplyMovementLock { get; private set; }

    [Field] public bool ApplyInventoryLock { get; private set; }

    [Field] public LockOrigin Origin { get; private set; }

    public override StatusData CreateStatusData(
        StatusSystem statusSystem, IReadOnlyDictionary<string, float>? attributes, EffectType type, uint? source = null, int? duration = null) =>
        new StunStatusData(statusSystem);

    public override void OnApply(StatusData? currentStatusData)
    {
        if (currentStatusData is not StunStatusData { StatusSystem: var carrier })
            return;

        // A carrier without one of the components just skips that lock, and the other one still
        // applies.
        if (ApplyMovementLock && carrier.GetComponent<MovementController>() is { } movement)
            movement.LockMovement(Origin, UntilUnlocked, int.MaxValue);
        if (ApplyInventoryLock && carrier.GetComponent<GameInventoryController>() is { } inventory)
            inventory.LockInventory(Origin, UntilUnlocked, int.MaxValue);
    }

    public override void OnRemove(StatusData? currentStatusData)
    {
        // The carrier can disappear before its status ends, so it is checked before its components
        // are requested.
        if (currentStatusData is not StunStatusData { StatusSystem: var carrier } || !carrier.Exists())
            return;

        // The unlock must name the same Origin as the lock in OnApply.
        if (ApplyMovementLock && carrier.GetComponent<MovementController>() is { } movement)
            movement.UnlockMovement(Origin, tickAction: 0);
        if (ApplyInventoryLock && carrier.GetComponent<GameInventoryController>() is { } inventory)
            inventory.UnlockInventory(Origin, tickAction: 0);
    }

    private sealed class StunStatusData(StatusSystem statusSystem) : StatusData
    {
        public StatusSystem StatusSystem { get; } = statusSystem;
    }
}
