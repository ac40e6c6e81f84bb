/*
 * On the server, each fixed update records position and facing in _steps and judges from them
 * whether the zebra still runs straight enough. As long as a stop condition holds, the wait for
 * the next gallop is restarted; once the wait has passed, the gallop begins. StartToGallop can
 * also be called from outside, as the zebra's special does, and then skips the wait. Clients do
 * not decide anything here: they show the gallop as the Fury effect.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Effects;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>
/// Passive of the zebra: after running for a while it gallops, which makes it
/// faster and lets it jump over obstacles, until it turns sharply or stops.
/// </summary>
public sealed partial class GallopController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    /// <summary>
    /// Ticks after the start during which standing still does not end the gallop, so that a zebra
    /// starting from rest can gather speed.
    /// </summary>
    private const int TicksToGetGoing = 20;

    /// <summary>Degrees of a turn that ends the gallop.</summary>
    [Field] private float _angleThreashold = 120;

    /// <summary>Squared distance that the zebra must cover within the interval below, or the gallop ends.</summary>
    [Field] private float _positionThreashold = 0.25f;

    [Field] private float _gallopSpeed = 5.6f;

    /// <summary>Seconds of running before the gallop begins.</summary>
    [Field] private float _walkDuration = 2;

    /// <summary>Ticks over which turn and distance are measured.</summary>
    [Field] private int _tickEvaluationInterval = 10;

    private readonly Queue<(Vector3 Position, Vector3 Forward)> _steps = [];
    private MovementController _movement = null!;
    private JumpObstaclesController? _jumping;
    /// <summary>
    /// Worked out once on awakening, as Switch must take away exactly what it added. A raw speed of
    /// 4 and a gallop speed of 5.6 give 1.6.
    /// </summary>
    private float _speedBonus;
    private int _nextTickToGallop = -1;
    private int _lockMovementCheckUntilTick = -1;

    public bool IsGalloping { get; private set; }

    /// <summary>On the server, starts the gallop at once.</summary>
    public void StartToGallop()
    {
        if (IsGalloping || !_movement.Exists())
            return;

        _lockMovementCheckUntilTick = Tick + TicksToGetGoing;
        Switch(true);
        RpcStartGallop();
    }

    [ExecutionDependency(typeof(MovementController))]
    public void FixedUpdateLoop()
    {
        if (!IsServer || !_movement.Exists())
            return;

        // A negative tick means that no wait has begun yet, which is so only until the first
        // update on the server.
        if (_nextTickToGallop < 0)
            RestartWait();

        _steps.Enqueue((Transform.Position, Transform.Forward));
        // The newest step is already in the queue, so with an interval of 10 the oldest one kept
        // is 9 ticks old.
        if (_steps.Count > _tickEvaluationInterval)
            _steps.Dequeue();

        if (ShouldStopGallop())
            CancelGallop();
        else if (Tick >= _nextTickToGallop)
            StartToGallop();
    }

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _jumping = GetComponent<JumpObstaclesController>();
        _speedBonus = _gallopSpeed - _movement.RawSpeed;
    }

    [ClientCall(LastsUntil = nameof(RpcStopGallop))] private partial void RpcStartGallop();

    [ClientCall] private partial void RpcStopGallop();

    private void OnRpcStartGallop()
    {
        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StartEffect(EffectType.Fury, 0);
    }

    private void OnRpcStopGallop()
    {
        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StopEffect(EffectType.Fury);
    }

    private void RestartWait() => _nextTickToGallop = Tick + ToTicksFromSeconds(_walkDuration);

    private void CancelGallop()
    {
        // Also done when the zebra is not galloping, so that the wait counts from the last tick on
        // which it stood, swam or turned sharply.
        RestartWait();
        if (!IsGalloping)
            return;

        Switch(false);
        RpcStopGallop();
    }

    /// <summary>
    /// Call only when the state really changes, as both callers check first; a repeated call would
    /// add or subtract the bonus twice.
    /// </summary>
    private void Switch(bool isGalloping)
    {
        IsGalloping = isGalloping;
        _movement.AdditionalSpeed += isGalloping ? _speedBonus : -_speedBonus;
        _movement.ResetSpeed(0);
        if (_jumping.Exists())
            _jumping.IsActive = isGalloping;
    }

    private bool ShouldStopGallop()
    {
        // A jump over an obstacle locks the movement itself. Without this exception the IsLocked
        // test below would end the gallop at each jump.
        if (_movement.IsLockedOriginOnTick(LockOrigin.JumpObstacles, Tick))
            return false;

        return _movement.IsLocked
            || _movement.IsSwimming
            || _movement.IsUnderWater
            || (Tick >= _lockMovementCheckUntilTick && !IsMoving())
            || !IsInsideAngleThreshold();
    }

    /// <summary>
    /// The limit is squared: 0.25 stands for half a unit. One recorded step farther away than that
    /// is enough.
    /// </summary>
    private bool IsMoving()
    {
        foreach (var step in _steps)
        {
            if (Vector3.DistanceSquared(step.Position, Transform.Position) > _positionThreashold)
                return true;
        }

        return false;
    }

    /// <summary>
    /// Compares cosines instead of angles. 120 degrees give -0.5, and a sharper turn makes the dot
    /// product of the two directions smaller than that.
    /// </summary>
    private bool IsInsideAngleThreshold()
    {
        var least = MathF.Cos(_angleThreashold * (MathF.PI / 180));
        foreach (var step in _steps)
        {
            if (Vector3.Dot(step.Forward, Transform.Forward) < least)
                return false;
        }

        return true;
    }
}
