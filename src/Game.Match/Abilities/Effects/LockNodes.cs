/*
 * Takes locks on movement, inventory and aim when a LockNode is entered and removes them when an
 * UnlockNode is entered. Both share the flags, the origin and the Unlock method of their base
 * class. They also report to the ability instance through Hold whether the lock is taken, and
 * GiveBack lets the instance undo it through the same Unlock.
 */
using Game.Match.Inventory;
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Player controls that an ability can lock.</summary>
[Flags]
public enum Lockables
{
    /// <summary>
    /// Each control has a bit of its own, so values combine: Inventory and Movement give 3. The sum
    /// of them all is 15, which fits the four bits that Held reserves.
    /// </summary>
    None = 0,
    Inventory = 1,
    Movement = 2,
    AimRotation = 4,
    AimWeaponChange = 8,
}

/// <summary>Locks or unlocks player controls.</summary>
public abstract partial class LockableNodeBase : SingleExecutionAbilityNode, IHoldingStep
{
    [Field(Alias = "what")] public Lockables LockablesSet { get; set; }

    /// <summary>Origin of the lock. Only an unlock with the same origin removes it.</summary>
    [Field] public LockOrigin Origin { get; set; }

    /// <summary>
    /// Packs origin and controls into one number, the controls in the low four bits. Origin 2 with
    /// Inventory and Movement gives 2 * 16 + 3 = 35. A fifth flag, 16, would run into the origin's
    /// bits, so the shift would have to grow with it.
    /// </summary>
    HeldThing IHoldingStep.Held => new(typeof(LockableNodeBase), (int)Origin << 4 | (int)LockablesSet);

    void IHoldingStep.GiveBack(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => Unlock(abilitySystem);

    protected void Unlock(AbilitySystem abilitySystem)
    {
        if (LockablesSet.HasFlag(Lockables.Movement) && abilitySystem.MovementController.Exists())
            abilitySystem.MovementController.UnlockMovement(Origin, 0);

        if (LockablesSet.HasFlag(Lockables.Inventory) && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.UnlockInventory(Origin, 0);

        // The mask is non-zero if either aim flag is set, while HasFlag with both would demand
        // both. Without an aim flag, the component lookup is skipped.
        if ((LockablesSet & (Lockables.AimRotation | Lockables.AimWeaponChange)) == 0)
            return;

        foreach (var aim in abilitySystem.GetComponents<IAimWeapon>())
        {
            if (LockablesSet.HasFlag(Lockables.AimRotation))
            {
                aim.UnlockAllRotationChange();
                aim.StopAimRotationImmediately();
            }

            if (LockablesSet.HasFlag(Lockables.AimWeaponChange))
                aim.UnlockWeaponChange();
        }
    }
}

/// <summary>Locks controls of the player until the ability unlocks them.</summary>
public sealed partial class LockNode : LockableNodeBase
{
    private const int Endless = -1;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        // The hold is reported even if the player lacks a controller. Unlock repeats the same
        // existence checks, so giving back works then, too.
        abilityInstance.Hold(this, isTaken: true);
        if (LockablesSet.HasFlag(Lockables.Movement) && abilitySystem.MovementController.Exists())
            abilitySystem.MovementController.LockMovement(Origin, Endless, int.MaxValue);

        if (LockablesSet.HasFlag(Lockables.Inventory) && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.LockInventory(Origin, Endless, int.MaxValue);

        if ((LockablesSet & (Lockables.AimRotation | Lockables.AimWeaponChange)) == 0)
            return;

        foreach (var aim in abilitySystem.GetComponents<IAimWeapon>())
        {
            if (LockablesSet.HasFlag(Lockables.AimRotation))
                aim.LockAllRotationChange();

            if (LockablesSet.HasFlag(Lockables.AimWeaponChange))
                aim.LockWeaponChange();
        }
    }
}

/// <summary>Removes a lock of the same origin.</summary>
public sealed partial class UnlockNode : LockableNodeBase
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        Unlock(abilitySystem);
        // Reports the lock as no longer taken, under a key made of this node's origin and
        // controls; a LockNode with another set of controls has a different key.
        abilityInstance.Hold(this, isTaken: false);
    }
}
