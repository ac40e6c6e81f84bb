using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Gives back what a lock of the same origin took.</summary>
public sealed partial class UnlockNode : LockableNodeBase
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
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
