using System.Numerics;
using Engine.Physics;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>What moves a character in which tick, and where it was then.</summary>
/// <remarks>Rollback: a move or push that comes late is put in its place, the character goes back there, and the ticks since run again.</remarks>
internal sealed class MovementTimeline(MovementController character, Rigidbody body, LockDataSync locks, GamePhysics physics) : IDisposable
{
    /// <summary>How far back moves, pushes and positions are known.</summary>
    private const int TicksRemembered = 200;

    /// <summary>Ticks further behind than this never run again.</summary>
    private const int MostTicksReplayed = 40;

    /// <summary>How often the server steps a character in one tick, however many of its moves come late.</summary>
    private const int MostStepsInTick = 200;

    /// <summary>Where to look for a position when that of a late move's tick is not known.</summary>
    private const int TicksSearchedForPosition = 6;

    /// <summary>Moves of a tick, before speed.</summary>
    private readonly TickMap<Vector2> _moves = new();

    /// <summary>Pushes that a lock suppresses.</summary>
    private readonly TickMap<Vector2> _pushes = new();

    private readonly TickMap<Vector2> _pushesDespiteLocks = new();

    /// <summary>What a tick's move is averaged with.</summary>
    private readonly TickMap<Vector2> _modifiers = new();

    /// <summary>Where the character was when a tick began.</summary>
    private readonly TickMap<PlayerState> _positions = new();

    /// <summary>The newest input whose effect is in the position at the beginning of a tick.</summary>
    private readonly TickMap<int> _inputs = new();

    /// <summary>The ticks of its player for which a move was accepted.</summary>
    private readonly TickMap<bool> _moved = new();

    private int _executedTick;

    /// <summary>The latest tick that holds something to simulate.</summary>
    private int _newestTick;

    private int _newestInput;
    private int _stepsInTick;

    /// <summary>The earliest tick that a move or push may still change: a player's own ones reach back.</summary>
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

    /// <summary>A move was accepted for this tick of its player.</summary>
    public bool HasMoved(int inputTick) => _moved.Contains(inputTick);

    /// <summary>A step is to be taken in a tick.</summary>
    public bool HoldsMove(int tick) => _moves.Contains(tick);

    public void NoteMoved(int inputTick) => _moved[inputTick] = true;

    public void AddMove(Vector2 step, int tick, int inputTick) => _moves[Register(tick, inputTick)] += step;

    public void AddModifier(Vector2 displacement, int tick, int inputTick) => _modifiers[Register(tick, inputTick)] += displacement;

    public void AddPush(Vector2 push, int tick, int inputTick, bool ignoreLock) =>
        (ignoreLock ? _pushesDespiteLocks : _pushes)[Register(tick, inputTick)] += push;

    public bool TryGetPosition(int tick, out PlayerState state) => _positions.TryGet(tick, out state);

    public void ForgetPositions() => _positions.Clear();

    /// <summary>The newest input in the position with which a tick ends.</summary>
    /// <remarks>Who makes no inputs gets the tick as well, or a push that its client does not know of would never show there.</remarks>
    public int NewestInputBy(int tick)
    {
        var input = _inputs.TryGet(tick, out var known) ? Math.Max(_newestInput, known) : _newestInput;
        return input > tick - MoveGameInputSystem.MostTicksOff ? input : tick;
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

    /// <summary>Puts the character where a state says, and runs again what has happened since.</summary>
    public void RestartFrom(PlayerState state)
    {
        character.SyncState(state);
        _executedTick = state.Tick;
    }

    /// <summary>Gives the body the velocity of the next tick that has one; a physics step takes a character at most that far.</summary>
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

        // Who was switched off for long has nothing left to run: without this, physics would wait for him for ever.
        _executedTick = last;
    }

    public void AfterStep()
    {
        body.Velocity = Vector3.Zero;
        if (_inputs.TryGet(_executedTick + 1, out var input))
            _newestInput = Math.Max(_newestInput, input);
    }

    /// <summary>Makes sure that a tick will be simulated, again if it has been, and answers which tick that is.</summary>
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

    /// <summary>Puts the character back to where it was when a tick began; the next physics step goes on from there.</summary>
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

    /// <summary>Lets a tick know at least the inputs that the tick before it knew.</summary>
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

    /// <summary>What moves the character in a tick; false when nothing does.</summary>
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
