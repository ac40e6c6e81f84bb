/*
 * Keeps the low 16 bits of an int as a signed short, wrapping instead of throwing: 40000 becomes
 * -25536.
 */
namespace Game.Match.Abilities;

/// <summary>The lower half of a whole number.</summary>
public sealed partial class CastIntToShortNode : ComputedDataNode<short>
{
    [Field(Alias = "value")] public InputDataPort<int> IntegerValue { get; set; } = new();

    protected override short Compute(IAbilityInstance abilityInstance) =>
        unchecked((short)abilityInstance.GetData(IntegerValue));
}
