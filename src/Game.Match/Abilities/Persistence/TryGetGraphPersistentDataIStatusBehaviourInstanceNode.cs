/*
 * Runs the base test, then looks the value up again and passes it on if it is a status instance.
 */
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Finds a status again that runs of another graph applied.</summary>
public sealed partial class TryGetGraphPersistentDataIStatusBehaviourInstanceNode : TryGetGraphPersistentDataNode
{
    [Field(Alias = "value")] private OutputDataPort<IStatusBehaviourInstance> _statusBehaviourInstance = OutputDataPort<IStatusBehaviourInstance>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        base.OnEnter(abilitySystem, abilityInstance);
        // A missing key or a value of another type leaves the output unwritten.
        if (TryGetValue(out var value) && value is IStatusBehaviourInstance known)
            abilityInstance.SetData(_statusBehaviourInstance, known);
    }
}
