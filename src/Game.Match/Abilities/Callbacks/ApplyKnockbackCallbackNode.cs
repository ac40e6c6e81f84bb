/*
 * Turns a touched player into a synced movement force, stamped with the ability's tick; targets
 * without a MovementController are skipped.
 */
using System.Numerics;
using Game.Match.Movement;
using Game.Platform.Geometry;

namespace Game.Match.Abilities;

/// <summary>On the server, pushes the target away from a point; the clients follow.</summary>
public sealed partial class ApplyKnockbackCallbackNode : ConditionalExecutionCallbackNode
{
    [Field] public InputDataPort<byte> Force { get; set; } = new();

    [Field] public InputDataPort<Vector3> Origin { get; set; } = new();

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        if (!origin.AbilitySystemObject.IsServer || !target.PlayerController.Exists() || target.PlayerController.GetComponent<MovementController>() is not { } movement)
            return;

        var force = origin.GetData(Force);
        // The difference points from Origin to the target: with Origin at x = 2 and the target at
        // x = 5 it is +3 on X, away from Origin.
        movement.AddSyncForce((movement.Transform.Position - origin.GetData(Origin)).ToDirection() * force, origin.Tick, MovementForceType.KnockBack);
    }
}
