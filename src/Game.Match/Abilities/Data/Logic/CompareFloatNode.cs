/*
 * Compares two float inputs with the configured operator by way of ComparisonNodeHelper.
 */
namespace Game.Match.Abilities;

/// <summary>Compares two numbers.</summary>
public sealed partial class CompareFloatNode : ComputedDataNode<bool>
{
    [Field(Alias = "entry")] public InputDataPort<float> EntryValue { get; set; } = new();

    [Field(Alias = "with")] public InputDataPort<float> CompareValue { get; set; } = new();

    [Field(Alias = "is")] public ComparisonOperators Comparison { get; set; }

    /// <summary>
    /// Both floats widen to double without loss, so EqualTo remains an exact test and rounding
    /// errors in the inputs count.
    /// </summary>
    protected override bool Compute(IAbilityInstance abilityInstance) =>
        ComparisonNodeHelper.Compare(Comparison, abilityInstance.GetData(EntryValue), abilityInstance.GetData(CompareValue));
}
