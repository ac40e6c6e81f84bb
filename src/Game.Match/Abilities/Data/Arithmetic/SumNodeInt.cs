/*
 * Adds two integers, or returns the entry alone when the condition input is false.
 */
namespace Game.Match.Abilities;

/// <summary>Adds unless the graph says no.</summary>
public sealed partial class SumNodeInt : ComputedDataNode<int>
{
    [Field(Alias = "entry")] public InputDataPort<int> EntryValue { get; set; } = new();

    [Field(Alias = "with")] public InputDataPort<int> OpValue { get; set; } = new();

    /// <summary>
    /// Constructed with true, unlike the two number ports.
    /// </summary>
    [Field(Alias = "when")] public InputDataPort<bool> ShouldOperate { get; set; } = new(true);

    /// <summary>
    /// With entry 5 and OpValue 3 the result is 8, or 5 if ShouldOperate is false.
    /// </summary>
    protected override int Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(ShouldOperate) ? abilityInstance.GetData(EntryValue) + abilityInstance.GetData(OpValue) : abilityInstance.GetData(EntryValue);
}
