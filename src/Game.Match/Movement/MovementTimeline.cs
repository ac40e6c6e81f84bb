using System.Numerics;
using Engine.Physics;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>The moves and forces of a character in each tick, and its positions.</summary>
/// <remarks>Rollback: for a late move or force, the character returns to its position at that tick, and the ticks since then run again.</remarks>
internal sealed class MovementTimeline(MovementController character, Rigidbody body, LockDataSync locks, GamePhysics physics) : IDisposable
{
    /// <summary>Ticks for which moves, forces and positions are stored.</summary>
    private const int TicksRemembered = 200;

    /// <summary>Most ticks that a rollback simulates again.</summary>
    private const int MostTicksReplayed = 40;

    /// <summary>Most steps that the server simulates for a character in one tick, even if many of its moves come late.</summary>
    private const int MostStepsInTick = 200;

    /// <summary>Ticks to search for another position when that of a late move's tick is not stored.</summary>
    private const int TicksSearchedForPosition = 6;

    /// <summary>The directions of moves by tick, before speed.</summary>
    private readonly TickMap<Vector2> _moves = new();

    /// <summary>Forces by tick that have no effect while the character is locked.</summary>
    private readonly TickMap<Vector2> _pushes = new();

    private readonly TickMap<Vector2> _pushesDespiteLocks = new();

    /// <summary>Displacements by tick with which the move is averaged.</summary>
    private readonly TickMap<Vector2> _modifiers = new();

    /// <summary>The character's states at the beginning of each tick.</summary>
    private readonly TickMap<PlayerState> _positions = new();

    /// <summary>The newest input that the position at the beginning of a tick includes.</summary>
    private readonly TickMap<int> _inputs = new();

    /// <summary>The ticks of the player's clock for which a move was accepted.</summary>
    private readonly TickMap<bool> _moved = new();

    private int _executedTick;

    /// <summary>The latest tick with a move or force.</summary>
    private int _newestTick;

    private int _newestInput;
    private int _stepsInTick;

    /// <summary>The earliest tick that a move or force may still change. The local player's own ones reach further back.</summary>
    public int EarliestTick => Math.Min(Tick, _newestTick) - (character.IsLocalPlayer ? GameConstants.RollbackTicks : 0);

    public bool IsStepPending => CanStep && _executedTick < Math.Min(physics.GetPreviouslyPhysicSimulation(Tick), _newestTick);

    private static int Tick => GameCore.Tick;

    private bool CanStep => _stepsInTick < MostStepsInTick || !character.IsServer;

    public void BeginTick()
    {
        _stepsInTick = 0;
        if (!_positions.Contains(Tick))
            _positions[Tick] = character.GetState(isSelf: false);

        Forget(Tick - TicksRemembered);
    }

    /// <summary>Whether a move was accepted for a tick of the player's clock.</summary>
    public bool HasMoved(int inputTick) => _moved.Contains(inputTick);

    /// <summary>Whether a tick contains a step.</summary>
    public bool HoldsMove(int tick) => _moves.Contains(tick);

    public void NoteMoved(int inputTick) => _moved[inputTick] = true;

    public void AddMove(Vector2 step, int tick, int inputTick) => _moves[Register(tick, inputTick)] += step;

    public void AddModifier(Vector2 displacement, int tick, int inputTick) => _modifiers[Register(tick, inputTick)] += displacement;

    public void AddPush(Vector2 push, int tick, int inputTick, bool ignoreLock) =>
        (ignoreLock ? _pushesDespiteLocks : _pushes)[Register(tick, inputTick)] += push;

    public bool TryGetPosition(int tick, out PlayerState state) => _positions.TryGet(tick, out state);

    public void ForgetPositions() => _positions.Clear();

    /// <summary>The newest input that the position at the end of a tick includes.</summary>
    /// <param name="tick">The tick.</param>
    /// <param name="ticksUnderway">The age from which on the newest input is the player's last one, as none can still be on its way.</param>
    /// <remarks>
    /// For a player without inputs this is the tick itself. Otherwise the client would not notice that somebody else moves its player.
    /// </remarks>
    public int NewestInputBy(int tick, int ticksUnderway)
    {
        var input = _inputs.TryGet(tick, out var known) ? Math.Max(_newestInput, known) : _newestInput;
        return input > tick - ticksUnderway ? input : tick;
    }

    public void Dispose()
    {
        _positions.Dispose();
        _inputs.Dispose();
        _moves.Dispose();
        _pushes.Dispose();
        _pushesDespiteLocks.Dispose();
        _modifiers.Dispose();
        _moved.Dispose();
    }

    /// <summary>Sets the character to a state, and simulates the ticks since then again.</summary>
    public void RestartFrom(PlayerState state)
    {
        character.SyncState(state);
        _executedTick = state.Tick;
    }

    /// <summary>Sets the body's velocity for the next tick with a movement. Each physics step simulates at most one such tick.</summary>
    public void BeforeStep()
    {
        body.Velocity = Vector3.Zero;
        var last = Math.Min(Tick, _newestTick);
        if (_executedTick >= last || !CanStep)
            return;

        for (var tick = Math.Max(_executedTick + 1, Tick - MostTicksReplayed); tick <= last; tick++)
        {
            _executedTick = tick;
            CarryInput(tick);
            _positions[tick] = new PlayerState(body.Position, tick, character.IsMoving);
            if (!TryGetStep(tick, out var step))
                continue;

            _stepsInTick++;
            body.Velocity = new Vector3(step.X, 0, step.Y) * GameConstants.TicksPerSecond;
            return;
        }

        // A character that was inactive for long has no steps left. Without this, physics would wait for it for ever.
        _executedTick = last;
    }

    public void AfterStep()
    {
        body.Velocity = Vector3.Zero;
        if (_inputs.TryGet(_executedTick + 1, out var input))
            _newestInput = Math.Max(_newestInput, input);
    }

    /// <summary>Schedules a tick for simulation, also if it was simulated before. Returns the tick that is actually used.</summary>
    private int Register(int tick, int inputTick)
    {
        tick = physics.GetNextPhysicSimulation(tick);
        if (character.IsServer)
            _newestTick = Math.Max(_newestTick, Tick);

        if (_executedTick >= tick)
            tick = Rewind(tick);

        ref var newest = ref _inputs[tick + 1];
        newest = Math.Max(newest, inputTick);
        _newestTick = physics.GetNextPhysicSimulation(Math.Max(_newestTick, tick));
        return tick;
    }

    /// <summary>Returns the character to its position at the beginning of a tick. The next physics step continues from there.</summary>
    private int Rewind(int tick)
    {
        if (!_positions.Contains(tick))
            tick = FindRememberedTick(tick);

        character.SyncState(_positions[tick]);
        _executedTick = tick - 1;
        return tick;
    }

    private int FindRememberedTick(int tick)
    {
        for (var candidate = Tick - TicksSearchedForPosition; candidate < Tick; candidate++)
        {
            if (_positions.Contains(candidate))
                return candidate;
        }

        _positions[tick] = new PlayerState(character.Transform.Position, tick, isMoving: true);
        return tick;
    }

    /// <summary>Carries the newest included input over from the previous tick.</summary>
    private void CarryInput(int tick)
    {
        if (!_inputs.TryGet(tick - 1, out var before))
            before = _newestInput;

        var isKnown = _inputs.Contains(tick);
        ref var input = ref _inputs[tick];
        input = isKnown ? Math.Max(input, before) : before;
        if (isKnown)
            _newestInput = Math.Max(_newestInput, input);
    }

    /// <summary>Computes the character's movement in a tick; false when there is none.</summary>
    private bool TryGetStep(int tick, out Vector2 step)
    {
        var isLocked = locks.IsLockedOnTick(tick);
        var isMoved = _moves.TryGet(tick, out var move) && !isLocked;
        var isPushed = _pushes.TryGet(tick, out var push) && !isLocked;
        var isModified = _modifiers.TryGet(tick, out var modifier);
        var isThrown = _pushesDespiteLocks.TryGet(tick, out var thrown) && !locks.IsLockedOriginOnTick(LockOrigin.ImmunitySpecial, tick);

        step = isMoved ? move * character.GetSpeedOnTick(tick) : Vector2.Zero;
        if (isModified)
        {
            var interval = (float)physics.PhysicsSimulationInterval;
            step = (modifier + step * interval) / (interval + 1);
        }

        if (isPushed)
            step += push;

        if (isThrown)
            step += thrown;

        return isMoved || isPushed || isModified || isThrown;
    }

    private void Forget(int tick)
    {
        _positions.Remove(tick);
        _inputs.Remove(tick);
        _moves.Remove(tick);
        _pushes.Remove(tick);
        _pushesDespiteLocks.Remove(tick);
        _modifiers.Remove(tick);
        _moved.Remove(tick);
    }
}
