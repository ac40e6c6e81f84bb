namespace Game.Match.Abilities;

/// <summary>Reads a whole number that earlier runs left as a number.</summary>
public sealed partial class TryGetPersistentDataFloatNode : TryGetPersistentDataNode
{
    [Field(Alias = "value")] private OutputDataPort<float> _persistentFloat = OutputDataPort<float>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        base.OnEnter(abilitySystem, abilityInstance);
        if (TryGetValue(out var value) && value is int known)
            abilityInstance.SetData(_persistentFloat, known);
    }
}
