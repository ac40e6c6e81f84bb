/*
 * Adds two floats, or returns the entry alone when the condition input is false.
 */
namespace Game.Match.Abilities;

/// <summary>Adds unless the graph says no.</summary>
public sealed partial class SumNodeFloatByFloat : ComputedDataNode<float>
{
    [Field(Alias = "entry")] public InputDataPort<float> EntryValue { get; set; } = new();

    [Field(Alias = "with")] public InputDataPort<float> OpValue { get; set; } = new();

    /// <summary>
    /// Constructed with true, unlike the two number ports.
    /// </summary>
    [Field(Alias = "when")] public InputDataPort<bool> ShouldOperate { get; set; } = new(true);

    /// <summary>
    /// OpValue is read only when ShouldOperate is true; EntryValue is read either way.
    /// </summary>
    protected override float Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(ShouldOperate) ? abilityInstance.GetData(EntryValue) + abilityInstance.GetData(OpValue) : abilityInstance.GetData(EntryValue);
}
