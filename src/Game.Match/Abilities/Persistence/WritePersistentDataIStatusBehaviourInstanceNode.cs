/*
 * Reads the status from its input port on entry and stores it under the key, where a later run can
 * find it with a node that expects this type.
 */
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Keeps an applied status for later runs.</summary>
public sealed partial class WritePersistentDataIStatusBehaviourInstanceNode : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    [Field(Alias = "value")] private InputDataPort<IStatusBehaviourInstance> _statusBehaviourInstance = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.WritePersistentData(KeyString, abilityInstance.GetData(_statusBehaviourInstance));
}
