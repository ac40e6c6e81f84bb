/*
 * Takes the locks chosen in LockablesSet on entry, without a time limit, and leaves them in place
 * when the node is done. OnBreak removes them through the Unlock of the base class. Movement and
 * inventory locks carry Origin; aim locks do not.
 */
using Game.Match.Weapons;

namespace Game.Match.Abilities;

/// <summary>Takes control from the player until the ability gives it back.</summary>
public sealed partial class LockNode : LockableNodeBase
{
    private const int Endless = -1;

    /// <summary>
    /// Set on entry, so that breaking an ability that never reached this node does not remove a
    /// lock that another node took with the same origin.
    /// </summary>
    private bool _holds;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        _holds = true;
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

    /// <summary>Nobody else would give the player control again.</summary>
    public override void OnBreak(AbilitySystem abilitySystem)
    {
        if (_holds)
            Unlock(abilitySystem);
    }
}
