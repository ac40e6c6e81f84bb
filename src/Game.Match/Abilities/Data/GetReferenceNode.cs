namespace Game.Match.Abilities;

/// <summary>Gives the value of the data node that a reference stands for.</summary>
public abstract partial class GetReferenceNode<T> : ComputedDataNode<T>
{
    [Field] public ReferenceData Reference { get; set; } = ReferenceData.Unwired;

    protected override T? Compute(IAbilityInstance abilityInstance) => abilityInstance.GetDataByReference<T>(Reference.Id);
}
