namespace Game.Match.Abilities;

/// <summary>A value of one type: as it is a variable of the run.</summary>
public abstract partial class DataNode<T> : DataNodeBase
{
    public virtual T? Value { get; set; }

    public override void Initialize(IAbilityInstance abilityInstance)
    {
    }
}
