/*
 * Gives the ability owner's position, taken from its transform at the moment of the read.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Where the player is.</summary>
public sealed partial class TransformPositionNode : ComputedDataNode<Vector3>
{
    protected override Vector3 Compute(IAbilityInstance abilityInstance) =>
        abilityInstance.AbilitySystemObject.Transform.Position;
}
