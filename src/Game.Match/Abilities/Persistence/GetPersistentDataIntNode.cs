namespace Game.Match.Abilities;

/// <summary>Reads what earlier runs left under a key; a new key begins as 0.</summary>
public sealed partial class GetPersistentDataIntNode : SingleExecutionAbilityNode
{
    [Field(Alias = "key")] public string KeyString { get; set; } = "";

    [Field(Alias = "value")] private OutputDataPort<int> _persistenInt = OutputDataPort<int>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilityInstance.TryGetPersistentData(KeyString, out var value))
        {
            abilityInstance.WritePersistentData(KeyString, 0);
            value = 0;
        }

        if (value is int known)
            abilityInstance.SetData(_persistenInt, known);
    }
}
