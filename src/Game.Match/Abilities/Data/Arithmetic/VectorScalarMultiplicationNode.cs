/*
 * Scales a vector input by a float input.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Makes a vector longer or shorter.</summary>
public sealed partial class VectorScalarMultiplicationNode : ComputedDataNode<Vector3>
{
    [Field(Alias = "entry")] public InputDataPort<Vector3> A { get; set; } = new();

    [Field(Alias = "by")] public InputDataPort<float> B { get; set; } = new();

    /// <summary>
    /// A factor of 0 gives the zero vector, and a negative one also reverses the direction.
    /// </summary>
    protected override Vector3 Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(A) * abilityInstance.GetData(B);
}
