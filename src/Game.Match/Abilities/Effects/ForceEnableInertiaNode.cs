/*
 * Passes the port's value to the player's InertiaController in each process that enters the node,
 * server or client; without that component nothing happens and the port is not read.
 */
using Game.Match.Movement;

namespace Game.Match.Abilities;

/// <summary>Lets the player slide everywhere, or only on ice again.</summary>
public sealed partial class ForceEnableInertiaNode : SingleExecutionAbilityNode
{
    [Field(Alias = "value")] public InputDataPort<bool> ForceEnableInertia { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<InertiaController>() is { } inertia)
            inertia.ForceEnableInertia(abilityInstance.GetData(ForceEnableInertia));
    }
}
