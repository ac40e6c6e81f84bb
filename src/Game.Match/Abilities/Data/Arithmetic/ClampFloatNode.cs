/*
 * Limits a float from the graph to a range whose two bounds are read from the graph as well.
 */
namespace Game.Match.Abilities;

/// <summary>Keeps a number within bounds.</summary>
public sealed partial class ClampFloatNode : ComputedDataNode<float>
{
    [Field(Alias = "value")] public InputDataPort<float> ValuePort { get; set; } = new();

    [Field(Alias = "min")] public InputDataPort<float> MinPort { get; set; } = new();

    [Field(Alias = "max")] public InputDataPort<float> MaxPort { get; set; } = new();

    protected override float Compute(IAbilityInstance abilityInstance)
    {
        var (value, least, most) = (abilityInstance.GetData(ValuePort), abilityInstance.GetData(MinPort), abilityInstance.GetData(MaxPort));
        // The lower bound wins for values below it, even if it exceeds the upper one; NaN is
        // returned as it is.
        return value < least ? least : value > most ? most : value;
    }
}
