using System.Numerics;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Movement;

public sealed partial class MovementController
{
    /// <summary>Ticks further behind than this never run again.</summary>
    private const int MostTicksReplayed = 40;

    private int _stepsInTick;

    private bool CanStep => _stepsInTick < 200 || !IsServer;

    private int LastTickToSimulate => Math.Min(_gamePhysics.GetPreviouslyPhysicSimulation(Tick), _mostRecentMovementTick);

    public bool PendingPhysicsStep() => CanStep && _lastExecutedPhysicsTick < LastTickToSimulate;

    /// <summary>Gives the body the velocity of the next tick that has one; a step takes a character at most that far.</summary>
    public void OnBeforePhysics()
    {
        var last = Math.Min(Tick, _mostRecentMovementTick);
        _rigidbody.Velocity = Vector3.Zero;
        if (_reconciliate)
        {
            _reconciliate = false;
            SyncState(_serverState);
            _lastExecutedPhysicsTick = _serverState.Tick;
        }

        if (_lastExecutedPhysicsTick >= last || !CanStep)
            return;

        for (var tick = Math.Max(_lastExecutedPhysicsTick + 1, Tick - MostTicksReplayed); tick <= last; tick++)
        {
            _lastExecutedPhysicsTick = tick;
            CarryInputTick(tick);
            _positionHistory[tick] = new PlayerState(_rigidbody.Position, tick, IsMoving);
            if (!TryGetStep(tick, out var step))
                continue;

            _stepsInTick++;
            _rigidbody.Velocity = new Vector3(step.X, 0, step.Y) * GameConstants.TicksPerSecond;
            return;
        }

        // Who was switched off for long has nothing left to run: without this, physics would wait for him for ever.
        _lastExecutedPhysicsTick = last;
    }

    public void OnAfterPhysics()
    {
        _rigidbody.Velocity = Vector3.Zero;
        if (_lastTickInputs.TryGet(_lastExecutedPhysicsTick + 1, out var input))
            _lastTickInput = Math.Max(_lastTickInput, input);
    }

    /// <summary>Lets a tick know at least the inputs that the tick before it knew.</summary>
    private void CarryInputTick(int tick)
    {
        if (!_lastTickInputs.TryGet(tick - 1, out var before))
            before = _lastTickInput;

        var isKnown = _lastTickInputs.Contains(tick);
        ref var input = ref _lastTickInputs[tick];
        input = isKnown ? Math.Max(input, before) : before;
        if (isKnown)
            _lastTickInput = Math.Max(_lastTickInput, input);
    }

    /// <summary>What moves the character in a tick; false when nothing does.</summary>
    private bool TryGetStep(int tick, out Vector2 step)
    {
        var isLocked = _lockData.IsLockedOnTick(tick);
        var isMoved = _movements.TryGet(tick, out var movement) && !isLocked;
        var isPushed = _forces.TryGet(tick, out var force) && !isLocked;
        var isModified = _movementModifier.TryGet(tick, out var modifier);
        var isThrown = _forceIgnoreLock.TryGet(tick, out var thrown) && !_lockData.IsLockedOriginOnTick(LockOrigin.ImmunitySpecial, tick);

        step = isMoved ? movement * GetSpeedOnTick(tick) : Vector2.Zero;
        if (isModified)
        {
            var interval = (float)_gamePhysics.PhysicsSimulationInterval;
            step = (modifier + step * interval) / (interval + 1);
        }

        if (isPushed)
            step += force;

        if (isThrown)
            step += thrown;

        return isMoved || isPushed || isModified || isThrown;
    }
}
