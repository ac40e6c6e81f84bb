/*
 * Hands the port's value to the player's VisibilityController, on the server only; on a client, or
 * without that component, entering the node does nothing and the port is not read.
 */
using Game.Match.Visibility;

namespace Game.Match.Abilities;

/// <summary>On the server, lets everybody see the player, or ends that.</summary>
public sealed partial class ForceVisibilityNode : SingleExecutionAbilityNode
{
    [Field(Alias = "value")] public InputDataPort<bool> IsPlayerVisible { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.GetComponent<VisibilityController>() is { } visibility)
            visibility.ForceVisibility(abilityInstance.GetData(IsPlayerVisible));
    }
}
