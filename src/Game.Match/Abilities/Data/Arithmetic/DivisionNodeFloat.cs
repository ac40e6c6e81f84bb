/*
 * Divides one float of the graph by another, or passes the entry through when the condition is
 * false.
 */
namespace Game.Match.Abilities;

/// <summary>Divides unless the graph says no; by 0 gives 0.</summary>
public sealed partial class DivisionNodeFloat : ComputedDataNode<float>
{
    [Field(Alias = "entry")] public InputDataPort<float> EntryValue { get; set; } = new();

    [Field(Alias = "by")] public InputDataPort<float> OpValue { get; set; } = new();

    [Field(Alias = "when")] public InputDataPort<bool> ShouldOperate { get; set; } = new(true);

    protected override float Compute(IAbilityInstance abilityInstance)
    {
        var divisor = abilityInstance.GetData(OpValue);
        // Comes before the condition, so a divisor of 0 gives 0 even where the entry would
        // otherwise be kept.
        if (divisor == 0)
            return 0;

        return abilityInstance.GetData(ShouldOperate) ? abilityInstance.GetData(EntryValue) / divisor : abilityInstance.GetData(EntryValue);
    }
}
