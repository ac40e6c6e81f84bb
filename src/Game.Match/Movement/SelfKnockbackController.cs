using System.Numerics;
using Engine.Network;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Pushes a character back when it fires a weapon with a recoil.</summary>
public sealed partial class SelfKnockbackController : GameNetworkBehaviour
{
    private const float ShortestDirection = 1e-5f;

    /// <summary>Whether the recoil pushes against the direction of the shot.</summary>
    [Field] public bool InvertDirection { get; set; } = true;

    /// <summary>The force of the recoil.</summary>
    [Field(Alias = "_knockback")] public float Knockback { get; set; }

    private MovementController _movementController = null!;

    /// <summary>Applies the recoil. Server and client both call it, but only the server acts, so matches without a network have no recoil.</summary>
    public void ApplySelfKnockback(Vector2 direction, int tick)
    {
        if (GameCore.IsClient)
            return;

        var length = direction.Length();
        if (length > ShortestDirection)
            direction /= length;
        else
            direction = Vector2.Zero;

        var force = new Vector3(direction.X, 0, direction.Y) * (InvertDirection ? -Knockback : Knockback);
        _movementController.AddForce(force, tick, MovementForceType.SelfKnockback);
        RpcApplySelfKnockback(force, tick, MovementForceType.SelfKnockback);
    }

    [ClientCall] public partial void RpcApplySelfKnockback(Vector3 knockbackDirection, int tick, MovementForceType selfKnockback);

    private void OnRpcApplySelfKnockback(Vector3 knockbackDirection, int tick, MovementForceType selfKnockback) =>
        _movementController.AddForce(knockbackDirection, tick, selfKnockback);

    protected override void AwakeCallback() => _movementController = GetComponent<MovementController>()!;
}
