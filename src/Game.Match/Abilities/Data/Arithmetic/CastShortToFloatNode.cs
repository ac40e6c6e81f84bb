namespace Game.Match.Abilities;

/// <summary>A short whole number as a number.</summary>
public sealed partial class CastShortToFloatNode : ComputedDataNode<float>
{
    [Field(Alias = "value")] public InputDataPort<short> ShortValue { get; set; } = new();

    protected override float Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(ShortValue);
}
