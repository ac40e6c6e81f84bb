/*
 * Turns seconds from the graph into a number of ticks, leaving tick rate and rounding to
 * GameCore.ToTicksFromSeconds.
 */
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>The ticks that a time takes.</summary>
public sealed partial class CastSecondsToTicksNode : ComputedDataNode<int>
{
    [Field(Alias = "value")] public InputDataPort<float> InputValue { get; set; } = new();

    protected override int Compute(IAbilityInstance abilityInstance) =>
        GameCore.ToTicksFromSeconds(abilityInstance.GetData(InputValue));
}
