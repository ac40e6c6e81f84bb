/*
 * Multiplies an int of the graph by a float and cuts the product toward zero, so 5 by 1.5 gives 7.
 */
namespace Game.Match.Abilities;

/// <summary>Multiplies unless the graph says no.</summary>
public sealed partial class MultiplicationNodeInt : ComputedDataNode<int>
{
    [Field(Alias = "entry")] public InputDataPort<int> EntryValue { get; set; } = new();

    [Field(Alias = "by")] public InputDataPort<float> OpValue { get; set; } = new();

    [Field(Alias = "when")] public InputDataPort<bool> ShouldOperate { get; set; } = new(true);

    /// <summary>
    /// The factor is read only when the condition is true; otherwise the entry is returned as it
    /// is.
    /// </summary>
    protected override int Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(ShouldOperate) ? (int)(abilityInstance.GetData(OpValue) * abilityInstance.GetData(EntryValue)) : abilityInstance.GetData(EntryValue);
}
