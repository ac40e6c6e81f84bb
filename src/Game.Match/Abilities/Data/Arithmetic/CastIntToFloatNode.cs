/*
 * Converts an int from the graph to float, which is exact up to 16777216; 16777217 already becomes
 * 16777216.
 */
namespace Game.Match.Abilities;

/// <summary>A whole number as a number.</summary>
public sealed partial class CastIntToFloatNode : ComputedDataNode<float>
{
    [Field(Alias = "value")] public InputDataPort<int> IntegerValue { get; set; } = new();

    protected override float Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(IntegerValue);
}
