using System.Numerics;
using Game.Match.Input;
using Game.Match.Simulation;

namespace Game.Match.Movement;

public sealed partial class MovementController
{
    /// <summary>The shortest direction that is one.</summary>
    private const float ShortestDirection = 1e-5f;

    private int _lastMoveTickInput;

    public Vector2 LastDirectionInput { get; private set; }

    /// <summary>The earliest tick that a move or force may still change: a player's own ones reach back.</summary>
    private int EarliestTick => Math.Min(Tick, _mostRecentMovementTick) - (IsLocalPlayer ? GameConstants.RollbackTicks : 0);

    /// <summary>Takes one tick's step in the move's direction; the dead and the locked stay where they are.</summary>
    public void Move(MoveGameInput move)
    {
        if (IsDead || IsLocked)
            return;

        _movedAtTick[Slot(move.InputTick)] = true;
        _lastMoveTickInput = Tick;
        LastDirectionInput = Normalize(move.MoveDir);
        AddMovement(LastDirectionInput / GameConstants.TicksPerSecond, Math.Max(move.InputTick, EarliestTick), move.InputTick);
    }

    /// <summary>Averages the move of a tick with a displacement, as sliding on ice does.</summary>
    public void AddMovementModifier(Vector2 dir, int tick, int inputTick)
    {
        tick = Register(_gamePhysics.GetNextPhysicSimulation(tick), inputTick);
        _movementModifier[tick] += dir;
    }

    private static Vector2 Normalize(Vector2 direction)
    {
        var length = direction.Length();
        return length > ShortestDirection ? direction / length : Vector2.Zero;
    }

    private void AddMovement(Vector2 step, int tick, int inputTick)
    {
        if (!IsLocked)
            Transform.Rotation = Rotation.Yaw(MathF.Atan2(step.X, step.Y) * (180 / MathF.PI));

        tick = Register(_gamePhysics.GetNextPhysicSimulation(tick), inputTick);
        _movements[tick] += step;
    }
}
