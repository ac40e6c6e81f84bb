namespace Game.Match.Abilities;

/// <summary>A data node of one type. Without further logic it is a variable of the run.</summary>
public abstract partial class DataNode<T> : DataNodeBase
{
    private T? _value;

    public virtual T? Value
    {
        get => _value;
        set => _value = value;
    }

    public override void Initialize(IAbilityInstance abilityInstance)
    {
    }
}
