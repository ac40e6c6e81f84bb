namespace Game.Match.Abilities;

/// <summary>Keeps the player where he is when he is hit.</summary>
public sealed partial class LockKnockBackNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.MovementController.Exists())
            abilitySystem.MovementController.AddKnockBackLock();
    }
}
