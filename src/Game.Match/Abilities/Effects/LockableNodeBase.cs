/*
 * Holds the choice of controls and the origin for the nodes that lock or unlock them, and offers
 * Unlock as the common way to release them. It runs in whichever process calls it, without a check
 * for the server.
 */
using Game.Match.Inventory;
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Locks or unlocks what the player controls.</summary>
public abstract partial class LockableNodeBase : SingleExecutionAbilityNode
{
    [Field(Alias = "what")] public Lockables LockablesSet { get; set; }

    /// <summary>Only the same origin unlocks what it locked.</summary>
    [Field] public LockOrigin Origin { get; set; }

    /// <summary>
    /// Releases only what LockablesSet names. Movement and inventory are released by origin and
    /// skipped if their controller is missing; the aim calls take no origin and go to each
    /// IAimWeapon component.
    /// </summary>
    protected void Unlock(AbilitySystem abilitySystem)
    {
        if (LockablesSet.HasFlag(Lockables.Movement) && abilitySystem.MovementController.Exists())
            abilitySystem.MovementController.UnlockMovement(Origin, 0);

        if (LockablesSet.HasFlag(Lockables.Inventory) && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.UnlockInventory(Origin, 0);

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
