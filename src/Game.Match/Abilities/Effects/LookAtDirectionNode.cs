/*
 * Turns the transform towards a point one unit away from the player along the direction, height
 * included, in each process that enters the node.
 */
using System.Numerics;

namespace Game.Match.Abilities;

/// <summary>Turns the player towards a direction.</summary>
public sealed partial class LookAtDirectionNode : SingleExecutionAbilityNode
{
    private const float ShortestDirection = 0.00001f;

    [Field] public InputDataPort<Vector3> Direction { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        var direction = abilityInstance.GetData(Direction);
        // Comparing squares spares a square root. Normalizing a zero vector would give NaN, so too
        // short a direction leaves the player's rotation as it is.
        if (direction.LengthSquared() > ShortestDirection * ShortestDirection)
            abilitySystem.Transform.LookAt(abilitySystem.Transform.Position + Vector3.Normalize(direction));
    }
}
