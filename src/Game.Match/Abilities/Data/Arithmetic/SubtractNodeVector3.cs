/*
 * Subtracts one vector input from another, component by component.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>The difference of two vectors.</summary>
public sealed partial class SubtractNodeVector3 : ComputedDataNode<Vector3>
{
    [Field(Alias = "from")] public InputDataPort<Vector3> Vector3Data1 { get; set; } = new();

    [Field(Alias = "value")] public InputDataPort<Vector3> Vector3Data2 { get; set; } = new();

    /// <summary>
    /// For two positions this is the offset leading from Vector3Data2 to Vector3Data1, so swapping
    /// the ports reverses it.
    /// </summary>
    protected override Vector3 Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(Vector3Data1) - abilityInstance.GetData(Vector3Data2);
}
