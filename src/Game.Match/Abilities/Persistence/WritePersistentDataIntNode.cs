/*
 * Reads the input port on entry, be it a constant or a data node's value, and stores the number
 * under the key.
 */
namespace Game.Match.Abilities;

/// <summary>Leaves a whole number for later runs.</summary>
public sealed partial class WritePersistentDataIntNode : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    [Field] private InputDataPort<int> _value = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.WritePersistentData(KeyString, abilityInstance.GetData(_value));
}
