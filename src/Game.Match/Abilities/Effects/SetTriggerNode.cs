/*
 * Switches the player's collider between solid and trigger, on server and clients alike. The step
 * holds nothing, so the setting outlasts it until other code changes it.
 */
using Engine.Physics;

namespace Game.Match.Abilities;

/// <summary>Lets others pass through the player, or stops them again.</summary>
public sealed partial class SetTriggerNode : SingleExecutionAbilityNode
{
    [Field(Alias = "value")] public InputDataPort<bool> IsTriggerData { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<Collider>() is { } collider)
            collider.IsTrigger = abilityInstance.GetData(IsTriggerData);
    }
}
