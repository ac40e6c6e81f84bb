/*
 * Measures the straight line between two points of the graph, so the order of the ports does not
 * matter: (0, 0, 0) and (3, 4, 0) give 5.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>How far two places are apart.</summary>
public sealed partial class DistanceNode : ComputedDataNode<float>
{
    [Field(Alias = "from")] public InputDataPort<Vector3> Position1Data { get; set; } = new();

    [Field(Alias = "to")] public InputDataPort<Vector3> Position2Data { get; set; } = new();

    protected override float Compute(IAbilityInstance abilityInstance) =>
        Vector3.Distance(abilityInstance.GetData(Position1Data), abilityInstance.GetData(Position2Data));
}
