namespace Game.Match.Abilities;

/// <summary>Lets the player move, whatever kept him from it.</summary>
public sealed partial class RemoveAllMovementLocksNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.MovementController.Exists())
            abilitySystem.MovementController.RemoveAllMovementLocks();
    }
}
