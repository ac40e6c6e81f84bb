namespace Game.Match.Abilities;

/// <summary>A short whole number as a long one.</summary>
public sealed partial class CastShortToIntNode : ComputedDataNode<int>
{
    [Field(Alias = "value")] public InputDataPort<short> ShortValue { get; set; } = new();

    protected override int Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(ShortValue);
}
