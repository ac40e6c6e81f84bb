namespace Game.Match.Abilities;

/// <summary>Reads a whole number that earlier runs left, if they did.</summary>
public sealed partial class TryGetPersistentDataNodeIntNode : TryGetPersistentDataNode
{
    [Field(Alias = "value")] private OutputDataPort<int> _persistentInt = OutputDataPort<int>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        base.OnEnter(abilitySystem, abilityInstance);
        if (TryGetValue(out var value) && value is int known)
            abilityInstance.SetData(_persistentInt, known);
    }
}
