using System.Numerics;
using Game.Match.Simulation;

namespace Game.Match.Movement;

/// <summary>Remembers on the server where its object was, so that bots can take their time to react, and a hit counts against what the attacker saw.</summary>
/// <remarks>Where a client runs beside the server nobody lags behind it: there, only who insists on a tick is told of the past.</remarks>
[Reusable]
public sealed partial class TimeMachineTransformController : GameBehaviour, IGameFixedUpdateObserver
{
    /// <summary>Records the object's transform every tick; otherwise someone adds the states.</summary>
    [Field] public bool AutomaticallySave { get; private set; } = true;

    /// <summary>A ring in which ticks only grow.</summary>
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

    /// <summary>Where the object was at a tick.</summary>
    /// <param name="tick">The tick that is asked about.</param>
    /// <param name="forceTick">Look back as far as the memory reaches, not only as far as lag compensation may.</param>
    public Vector3 GetPosition(int tick, bool forceTick) => CompensatesLag || (forceTick && _count > 0) ? Find(tick, forceTick) : Transform.Position;

    /// <summary>Moves the transform, but not the body, to where it was; <see cref="ResetStateTransform"/> takes it back.</summary>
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

        // The loop may have stepped back: what was to come after this tick never was.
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
