/*
 * On entry, reads the wired status instance and removes it, provided this is the server and the
 * condition, true by default, holds. An instance that is null is skipped.
 */
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, ends a status.</summary>
public sealed partial class RemoveStatusInstanceNode : SingleExecutionAbilityNode
{
    [Field(Alias = "when")] public InputDataPort<bool> ExternalCondition { get; set; } = new(true);

    [Field(Alias = "instance")] public InputDataPort<IStatusBehaviourInstance> StatusInstance { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilityInstance.GetData(ExternalCondition))
            abilityInstance.GetData(StatusInstance)?.Remove();
    }
}
