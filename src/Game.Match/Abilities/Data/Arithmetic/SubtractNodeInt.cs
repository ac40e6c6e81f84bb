/*
 * Subtracts one integer input from another and returns the signed difference.
 */
namespace Game.Match.Abilities;

/// <summary>The difference of two whole numbers.</summary>
public sealed partial class SubtractNodeInt : ComputedDataNode<int>
{
    [Field(Alias = "from")] public InputDataPort<int> IntData1 { get; set; } = new();

    [Field(Alias = "value")] public InputDataPort<int> IntData2 { get; set; } = new();

    /// <summary>
    /// The result isn't clamped at zero: from 3, value 10 gives -7.
    /// </summary>
    protected override int Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(IntData1) - abilityInstance.GetData(IntData2);
}
