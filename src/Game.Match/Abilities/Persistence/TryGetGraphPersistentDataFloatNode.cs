namespace Game.Match.Abilities;

/// <summary>Reads a number that runs of another graph left, if they did.</summary>
public sealed partial class TryGetGraphPersistentDataFloatNode : TryGetGraphPersistentDataNode
{
    [Field(Alias = "value")] private OutputDataPort<float> _persistentFloat = OutputDataPort<float>.Unwired;

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        base.OnEnter(abilitySystem, abilityInstance);
        if (TryGetValue(out var value) && value is float known)
            abilityInstance.SetData(_persistentFloat, known);
    }
}
