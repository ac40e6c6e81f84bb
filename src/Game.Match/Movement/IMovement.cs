using System.Numerics;

namespace Game.Match.Movement;

/// <summary>Observes the movement of its character.</summary>
public interface IMovement
{
    void OnForceAdded(Vector3 force, MovementForceType forceType);

    void OnStopMoving();

    void OnStartMoving();

    /// <summary>Called on a copy that only shows its character, for a force that is not visible yet in its position.</summary>
    void AddPredictedForce(Vector2 force, int tick);
}

/// <summary>Receives the server's states of a character that this machine does not simulate.</summary>
public interface IMovementControllerObserver
{
    void OnServerStateChange(PlayerState newState);
}
