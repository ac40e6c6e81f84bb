/*
 * Adds two vector inputs component by component, with no condition to switch the addition off.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>The sum of two vectors.</summary>
public sealed partial class SumNodeVector3 : ComputedDataNode<Vector3>
{
    [Field(Alias = "entry")] public InputDataPort<Vector3> Vector3Data1 { get; set; } = new();

    [Field(Alias = "with")] public InputDataPort<Vector3> Vector3Data2 { get; set; } = new();

    /// <summary>
    /// A position plus an offset gives the moved position.
    /// </summary>
    protected override Vector3 Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(Vector3Data1) + abilityInstance.GetData(Vector3Data2);
}
