/*
 * Converts a whole number of milliseconds from its input port into fractional seconds.
 */
namespace Game.Match.Abilities;

/// <summary>Milliseconds in seconds.</summary>
public sealed partial class ParseMillisecondsToSecondsNode : ComputedDataNode<float>
{
    [Field(Alias = "value")] public InputDataPort<int> MillisecondsData { get; set; } = new();

    /// <summary>
    /// The float divisor keeps the fraction: 1500 gives 1.5.
    /// </summary>
    protected override float Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(MillisecondsData) / 1000f;
}
