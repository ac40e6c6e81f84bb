/*
 * Lets the server choose an item, announce it and move it, while clients only draw the tongue.
 * ServerFixedUpdate asks AttractionChoice for an item, marks it, sets a start tick and sends both
 * to the clients; the scheduled MoveDrop then shifts the item. Clients get no message for the end:
 * UpdateLoop works it out from the same start tick through IsOver. AttractingObject is the state
 * that both sides keep, and changing it also tells the passive-skill components to start or stop.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Drops;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Pulls items ahead of the player closer with the chameleon's tongue, automatically and repeatedly.</summary>
public sealed partial class AttractController : GameNetworkBehaviour, IGameFixedUpdateObserver, IGameUpdateObserver
{
    /// <summary>Milliseconds from the choice of an item until it moves, when the tongue has reached it.</summary>
    private const int MillisecondsToReach = 200;

    private const int TicksAfterNothing = 20;
    private const int MostLatencyTicks = 5;
    private const float FarthestGround = 10;

    [Field] private float _cooldownInSeconds = 5;
    [Field] private float _timeToAttractInSeconds = 0.3f;

    /// <summary>Distance ahead of the player at which the item lands, in world units.</summary>
    [Field] private float _offsetToLeaveObject = 1;

    /// <summary>Milliseconds for which the tongue stays on the item afterwards.</summary>
    [Field] private int _timeToFollowPlayerInMilliseconds = 133;

    [Field] private bool _validatePointWithNavmesh = true;

    /// <summary>Selects which items to pull.</summary>
    [Field] private AttractionTaste _taste = new();

    private AttractionChoice _choice = null!;
    private IPassiveSkill[] _passives = [];
    private HealthController? _health;
    private InvisibilityController? _invisibility;
    private PlayerLatencyController? _latency;
    private MovementController? _movement;
    private ActionScheduler? _move;
    private bool _isTongueShown;
    private int _startedTick;
    private int _nextTickToUseSkill;

    /// <summary>The item that the tongue pulls now.</summary>
    public DroppableController? AttractingObject
    {
        get;
        private set
        {
            if (field == value)
                return;

            field = value;
            foreach (var passive in _passives)
            {
                if (value.Exists())
                    passive.OnStartPassiveSkillEffect();
                else
                    passive.OnStopPassiveSkillEffect();
            }
        }
    }

    /// <summary>Position at which the item lands, ahead of where the player will be once all clients know, but not behind a wall.</summary>
    public Vector3 AttractingToPosition
    {
        get
        {
            var ahead = _offsetToLeaveObject;
            // Adds the distance covered during the delay. At a speed of 6, 30 ticks per second and
            // a clamped latency of 3 ticks, that is 6 / 30 * 4 = 0.8, so by default the item lands
            // 1.8 ahead. Clamp needs InputDelay to be no more than MostLatencyTicks, or it throws.
            if (_movement.Exists() && _movement.IsMoving)
                ahead += _movement.Speed / GameConstants.TicksPerSecond * (Math.Clamp(TicksLatency, GameConstants.InputDelay, MostLatencyTicks) + 1);

            ahead = GameplayHelper.MeasureWay(GameplayHelper.ObstacleHitMask, Transform.Position, Transform.Forward, ahead);
            var place = Transform.Position + Transform.Forward * ahead;
            // A place off the nav mesh is swapped for a point found on it; if none is found, the
            // place is used as it is.
            return _validatePointWithNavmesh && !PhysicsHelper.IsPointInNavMesh(place) && PhysicsHelper.GetRandomPointInNavMesh(place, out var ground, FarthestGround)
                ? ground
                : place;
        }
    }

    private int TicksLatency => _latency.Exists() ? _latency.TicksLatency : 0;

    /// <summary>
    /// A start tick that still lies ahead makes the difference negative, so a pull that has not
    /// begun is not over.
    /// </summary>
    private bool IsOver => Tick - _startedTick >= TicksOf(_timeToAttractInSeconds) + ToTicks(_timeToFollowPlayerInMilliseconds);

    public void FixedUpdateLoop()
    {
        if (!_health.Exists())
        {
            StopAttracting();
            Enabled = false;
        }
        else if (_health.IsDead())
        {
            StopAttracting();
        }
        else if (IsServer)
        {
            ServerFixedUpdate();
        }
    }

    public void UpdateLoop()
    {
        if (!IsClient || !_health.Exists() || _health.IsDead())
            return;

        if (AttractingObject.Exists() && IsOver)
            ClearAttractingObject();

        // Waiting for the start tick shows the tongue on the agreed tick, not whenever the message
        // happens to arrive.
        ShowTongue(AttractingObject.Exists() && Tick >= _startedTick);
    }

    protected override void AwakeCallback()
    {
        _health = GetComponent<HealthController>();
        _invisibility = GetComponent<InvisibilityController>();
        _latency = GetComponent<PlayerLatencyController>();
        _movement = GetComponent<MovementController>();
        _choice = new AttractionChoice(this, _taste);
    }

    protected override void StartCallback() => _passives = GetComponents<IPassiveSkill>();

    protected override void OnDestroy()
    {
        // An item that stays marked as pulled could never be pulled by another player.
        ClearAttractingObject();
        base.OnDestroy();
    }

    [ClientCall] private partial void RpcClientPrepareToAttract(uint objectId, int tick);

    /// <summary>
    /// Rounds up, so a positive time lasts at least one tick: at 30 ticks per second, 0.01 seconds
    /// gives 0.3 and becomes 1.
    /// </summary>
    private static int TicksOf(float seconds) => (int)MathF.Ceiling(seconds * GameConstants.TicksPerSecond);

    private void ServerFixedUpdate()
    {
        // Stepped before the end check, so a move due on this tick still finds its item. After
        // death this method is not reached, and the cleared item makes a late move do nothing.
        _move?.Step();
        if (AttractingObject.Exists())
        {
            if (Tick >= _startedTick && IsOver)
                ClearAttractingObject();

            return;
        }

        if (Tick < _nextTickToUseSkill || (_invisibility.Exists() && _invisibility.IsInvisible))
            return;

        var chosen = _choice.Find();
        if (!chosen.Exists())
        {
            // A failed search is repeated only after 20 ticks, which spares a physics query on
            // each tick.
            _nextTickToUseSkill = Tick + TicksAfterNothing;
            return;
        }

        _startedTick = Tick + Math.Min(TicksLatency, GameConstants.InputDelay);
        // The cooldown runs from the start of the pull, not from its end.
        _nextTickToUseSkill = _startedTick + TicksOf(_cooldownInSeconds);
        AttractingObject = chosen;
        // AttractionChoice passes over marked items, so two chameleons cannot pull the same one;
        // ClearAttractingObject has to remove the mark.
        chosen.IsBeingAttracted = true;
        _move = new ActionScheduler(0, MoveDrop, MillisecondsToReach, 1);
        RpcClientPrepareToAttract(chosen.NetId, _startedTick);
    }

    private void MoveDrop()
    {
        // The landing place is worked out now, not at the choice, so it follows the player's
        // latest position and heading.
        if (AttractingObject.Exists())
            AttractingObject.MoveDrop(AttractingToPosition);
    }

    private void OnRpcClientPrepareToAttract(uint objectId, int tick)
    {
        AttractingObject = GameNetworkHelper.GetObjectFromNetIdValue<DroppableController>(objectId);
        _startedTick = tick;
    }

    private void StopAttracting()
    {
        ClearAttractingObject();
        ShowTongue(false);
    }

    private void ShowTongue(bool isOut)
    {
        // UpdateLoop calls this at each update, so effects are told only of a change.
        if (_isTongueShown == isOut)
            return;

        _isTongueShown = isOut;
        foreach (var shown in SceneObject.Each<IEffect>())
        {
            if (isOut)
                shown.StartEffect(EffectType.Tongue, 0);
            else
                shown.StopEffect(EffectType.Tongue);
        }
    }

    private void ClearAttractingObject()
    {
        if (AttractingObject.Exists())
            AttractingObject.IsBeingAttracted = false;

        AttractingObject = null;
    }
}
