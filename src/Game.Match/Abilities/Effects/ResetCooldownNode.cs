/*
 * On the server, resets the cooldown of the inventory slot named by the ability's game input;
 * without that input or an inventory controller, nothing happens.
 */
namespace Game.Match.Abilities;

/// <summary>Makes the skill that runs ready again.</summary>
public sealed partial class ResetCooldownNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilityInstance.GameInput is { } input && abilitySystem.InventoryController.Exists())
            abilitySystem.InventoryController.ResetCooldown(input.SlotType);
    }
}
