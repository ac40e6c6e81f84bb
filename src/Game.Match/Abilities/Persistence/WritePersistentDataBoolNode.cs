/*
 * Reads the input port on entry and stores the result through WritePersistentDataBool, not through
 * the general call that the other types use.
 */
namespace Game.Match.Abilities;

/// <summary>Leaves a truth for later runs.</summary>
public sealed partial class WritePersistentDataBoolNode : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    [Field] private InputDataPort<bool> _value = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.WritePersistentDataBool(KeyString, abilityInstance.GetData(_value));
}
