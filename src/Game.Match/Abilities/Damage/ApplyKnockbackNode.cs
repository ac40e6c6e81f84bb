/*
 * Pushes the player once, on entry, along the line that leads from a point of the graph to his own
 * position.
 */
using System.Numerics;
using Game.Match.Movement;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>Pushes the player away from a point.</summary>
public sealed partial class ApplyKnockbackNode : SingleExecutionAbilityNode
{
    [Field] public InputDataPort<byte> Force { get; set; } = new();

    [Field] public InputDataPort<Vector3> Origin { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.MovementController.Exists())
            return;

        var direction = (abilitySystem.Transform.Position - abilityInstance.GetData(Origin)).ToDirection();
        // The direction is multiplied by the byte from the graph, and the force is set for the
        // tick after the run's present one.
        abilitySystem.MovementController.AddForce(direction * abilityInstance.GetData(Force), abilityInstance.Tick + 1, MovementForceType.KnockBack);
    }
}
