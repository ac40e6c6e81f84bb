using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>
/// Stores an object's past positions on the server, for lag compensation: a hit counts against the positions that the attacker saw.
/// Bots use them for their reaction time.
/// </summary>
/// <remarks>A host needs no lag compensation. There, past positions are only returned to callers that force the tick.</remarks>
[Reusable]
public sealed partial class TimeMachineTransformController : GameBehaviour, IGameFixedUpdateObserver
{
    /// <summary>Whether the object's position is stored in every tick. Otherwise another component adds the states.</summary>
    [Field] public bool AutomaticallySave { get; private set; } = true;

    /// <summary>A ring buffer of states in ascending order of their ticks.</summary>
    private readonly TransformState[] _states = new TransformState[GameCoreConstants.MaxTimeMachineTicksStorage + 1];

    private int _oldest;
    private int _count;
    private Vector3? _present;

    private bool CompensatesLag => _count > 0 && !GameCore.IsClient;

    public void FixedUpdateLoop()
    {
        if (AutomaticallySave)
            Save(new TransformState(Transform.Position, Tick));
    }

    public void AddState(TransformState state)
    {
        if (!AutomaticallySave)
            Save(state);
    }

    /// <summary>Returns the object's position at a tick.</summary>
    /// <param name="tick">The tick.</param>
    /// <param name="forceTick">Whether to look back as far as states are stored, not only as far as lag compensation may.</param>
    public Vector3 GetPosition(int tick, bool forceTick) => CompensatesLag || (forceTick && _count > 0) ? Find(tick, forceTick) : Transform.Position;

    /// <summary>Moves the transform, but not the rigid body, to a past position; <see cref="ResetStateTransform"/> undoes it.</summary>
    public void SetStateTransform(int tick, bool forceTick)
    {
        if (!CompensatesLag)
            return;

        _present = Transform.Position;
        Transform.Position = Find(tick, forceTick);
    }

    public void ResetStateTransform()
    {
        if (GameCore.IsClient)
            return;

        if (_present is { } present)
            Transform.Position = present;
        else if (_count > 0)
            Transform.Position = StateAt(_count - 1).Position;

        _present = null;
    }

    private ref TransformState StateAt(int age) => ref _states[(_oldest + age) % _states.Length];

    private void Save(in TransformState state)
    {
        if (!GameCore.IsServer)
            return;

        // The game loop may have stepped back. Then the stored states of later ticks are invalid.
        while (_count > 0 && StateAt(_count - 1).Tick >= state.Tick)
            _count--;

        while (_count > 0 && state.Tick - StateAt(0).Tick > GameCoreConstants.MaxTimeMachineTicksStorage)
        {
            _oldest = (_oldest + 1) % _states.Length;
            _count--;
        }

        StateAt(_count++) = state;
    }

    private Vector3 Find(int tick, bool forceTick)
    {
        if (!forceTick)
            tick = Math.Max(tick, StateAt(_count - 1).Tick - GameCoreConstants.MaxLagCompensationTicks);

        for (var age = _count - 1; age > 0; age--)
        {
            if (tick >= StateAt(age - 1).Tick)
                return TransformState.Interpolate(StateAt(age - 1), StateAt(age), tick);
        }

        return StateAt(0).Position;
    }
}
