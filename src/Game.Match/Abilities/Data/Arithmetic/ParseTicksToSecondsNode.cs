/*
 * Converts a tick count into seconds by dividing it by the simulation's tick rate.
 */
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>How long ticks take.</summary>
public sealed partial class ParseTicksToSecondsNode : ComputedDataNode<float>
{
    [Field(Alias = "value")] public InputDataPort<int> TicksData { get; set; } = new();

    /// <summary>
    /// The cast prevents an integer division, which would drop the fraction.
    /// </summary>
    protected override float Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(TicksData) / (float)GameConstants.TicksPerSecond;
}
