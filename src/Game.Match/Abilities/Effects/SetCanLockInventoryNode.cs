/*
 * Reads the flag from its port when the step is entered and hands it to the inventory controller,
 * on server and clients alike; without a controller, the port is not read.
 */
namespace Game.Match.Abilities;

/// <summary>Decides whether later locks reach the player's skills.</summary>
public sealed partial class SetCanLockInventoryNode : SingleExecutionAbilityNode
{
    [Field(Alias = "value")] public InputDataPort<bool> CanLockInventoryData { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.SetCanLockInventory(abilityInstance.GetData(CanLockInventoryData));
    }
}
