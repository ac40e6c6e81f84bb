using System.Numerics;

namespace Game.Match.Movement;

public sealed partial class MovementController
{
    /// <summary>How far back moves, forces and positions are known.</summary>
    private const int TicksRemembered = 200;

    private const int MovedTicks = 120;

    /// <summary>Where to look for a position when that of a late move's tick is not known.</summary>
    private const int TicksSearchedForPosition = 6;

    /// <summary>Moves of a tick, before speed.</summary>
    private readonly TickMap<Vector2> _movements = new();

    /// <summary>Forces that a lock suppresses.</summary>
    private readonly TickMap<Vector2> _forces = new();

    private readonly TickMap<Vector2> _forceIgnoreLock = new();

    /// <summary>What a tick's move is averaged with.</summary>
    private readonly TickMap<Vector2> _movementModifier = new();

    /// <summary>Where the character was when a tick began.</summary>
    private readonly TickMap<PlayerState> _positionHistory = new();

    /// <summary>The newest input whose effect is in the position at the beginning of a tick.</summary>
    private readonly TickMap<int> _lastTickInputs = new();

    private readonly bool[] _movedAtTick = new bool[MovedTicks];

    private int _lastExecutedPhysicsTick;

    /// <summary>The latest tick that holds something to simulate.</summary>
    private int _mostRecentMovementTick;

    private int _lastTickInput;

    /// <summary>A move was accepted for this tick of its player.</summary>
    public bool HasMoved(int tick) => _movedAtTick[Slot(tick)];

    public void ClearHistory() => _positionHistory.Clear();

    private static int Slot(int tick) => (int)((uint)tick % MovedTicks);

    /// <summary>Makes sure that a tick will be simulated, again if it has been, and answers which tick that is.</summary>
    private int Register(int tick, int inputTick)
    {
        if (IsServer)
            _mostRecentMovementTick = Math.Max(_mostRecentMovementTick, Tick);

        if (_lastExecutedPhysicsTick >= tick)
            tick = Rewind(tick);

        ref var newest = ref _lastTickInputs[tick + 1];
        newest = Math.Max(newest, inputTick);
        _mostRecentMovementTick = _gamePhysics.GetNextPhysicSimulation(Math.Max(_mostRecentMovementTick, tick));
        return tick;
    }

    /// <summary>Puts the character back to where it was when a tick began; the next physics step goes on from there.</summary>
    private int Rewind(int tick)
    {
        if (!_positionHistory.Contains(tick))
            tick = FindRememberedTick(tick);

        SyncState(_positionHistory[tick]);
        _lastExecutedPhysicsTick = tick - 1;
        return tick;
    }

    private int FindRememberedTick(int tick)
    {
        for (var candidate = Tick - TicksSearchedForPosition; candidate < Tick; candidate++)
        {
            if (_positionHistory.Contains(candidate))
                return candidate;
        }

        _positionHistory[tick] = new PlayerState(Transform.Position, tick, isMoving: true);
        return tick;
    }

    private void ForgetTick(int tick)
    {
        _positionHistory.Remove(tick);
        _lastTickInputs.Remove(tick);
        _movements.Remove(tick);
        _forces.Remove(tick);
        _forceIgnoreLock.Remove(tick);
        _movementModifier.Remove(tick);
    }
}
