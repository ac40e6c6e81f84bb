/*
 * Copies a stored boolean into the output's data node, storing false first if the key is missing.
 */
namespace Game.Match.Abilities;

/// <summary>Reads what earlier runs left under a key; a new key begins as false.</summary>
public sealed partial class GetPersistentDataBoolNode : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    [Field(Alias = "value")] private OutputDataPort<bool> _persistenBool = OutputDataPort<bool>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilityInstance.TryGetPersistentData(KeyString, out var value))
        {
            abilityInstance.WritePersistentDataBool(KeyString, false);
            value = false;
        }

        // A value of another type fails this test; the output is then not written and the stored
        // value stays.
        if (value is bool known)
            abilityInstance.SetData(_persistenBool, known);
    }
}
