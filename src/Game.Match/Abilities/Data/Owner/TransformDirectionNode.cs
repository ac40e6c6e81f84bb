/*
 * Gives the owner's forward direction scaled by a range input.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Where the player looks.</summary>
public sealed partial class TransformDirectionNode : ComputedDataNode<Vector3>
{
    /// <summary>
    /// Constructed with 1, which leaves the forward vector's length unchanged.
    /// </summary>
    [Field] public InputDataPort<float> Range { get; set; } = new(1);

    protected override Vector3 Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.AbilitySystemObject.Transform.Forward * abilityInstance.GetData(Range);
}
