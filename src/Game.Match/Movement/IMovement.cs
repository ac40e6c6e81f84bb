using System.Numerics;

namespace Game.Match.Movement;

/// <summary>Follows how its character moves.</summary>
public interface IMovement
{
    void OnForceAdded(Vector3 force, MovementForceType forceType);

    void OnStopMoving();

    void OnStartMoving();

    /// <summary>On a copy that only shows its character: a push that its position does not show yet.</summary>
    void AddPredictedForce(Vector2 force, int tick);
}

/// <summary>Shows a character that this side does not move itself.</summary>
public interface IMovementControllerObserver
{
    void OnServerStateChange(PlayerState newState);
}
