namespace Game.Match.Abilities;

/// <summary>Lets the player use his skills, whatever kept him from it.</summary>
public sealed partial class RemoveAllInventoryLocks : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.RemoveAllInventoryLocks();
    }
}
