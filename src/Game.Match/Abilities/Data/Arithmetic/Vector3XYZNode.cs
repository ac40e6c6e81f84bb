/*
 * Builds a vector from three separately wired float inputs, so that a graph can compute each
 * component on its own.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>A vector made of three numbers.</summary>
public sealed partial class Vector3XYZNode : ComputedDataNode<Vector3>
{
    [Field(Alias = "x")] public InputDataPort<float> FloatXData { get; set; } = new();

    [Field(Alias = "y")] public InputDataPort<float> FloatYData { get; set; } = new();

    [Field(Alias = "z")] public InputDataPort<float> FloatZData { get; set; } = new();

    /// <summary>
    /// The constructor takes x, y and z in this order, and the values aren't normalized.
    /// </summary>
    protected override Vector3 Compute(IAbilityInstance abilityInstance) =>
        new(abilityInstance.GetData(FloatXData), abilityInstance.GetData(FloatYData), abilityInstance.GetData(FloatZData));
}
