/*
 * Removes the lock on entry and only where the ability system is the server; without a movement
 * controller nothing happens.
 */
namespace Game.Match.Abilities;

/// <summary>Ends one lock against knock-backs.</summary>
public sealed partial class UnlockKnockBackNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.MovementController.Exists())
            abilitySystem.MovementController.RemoveKnockBackLock();
    }
}
