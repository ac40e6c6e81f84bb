/*
 * Compares two integer inputs with the configured operator by way of ComparisonNodeHelper.
 */
namespace Game.Match.Abilities;

/// <summary>Compares two whole numbers.</summary>
public sealed partial class CompareIntegerNode : ComputedDataNode<bool>
{
    [Field(Alias = "entry")] public InputDataPort<int> EntryValue { get; set; } = new();

    [Field(Alias = "with")] public InputDataPort<int> CompareValue { get; set; } = new();

    [Field(Alias = "is")] public ComparisonOperators Comparison { get; set; }

    /// <summary>
    /// The helper takes doubles, which hold each int exactly, so large values compare correctly
    /// too.
    /// </summary>
    protected override bool Compute(IAbilityInstance abilityInstance) =>
        ComparisonNodeHelper.Compare(Comparison, abilityInstance.GetData(EntryValue), abilityInstance.GetData(CompareValue));
}
