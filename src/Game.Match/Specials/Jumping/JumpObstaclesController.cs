/*
 * Runs on the server as a machine of three states, one step per fixed update. While Ready, Prepare
 * counts the ticks in which a leap is possible; Jump then stores the landing place and locks
 * movement and inventory, Leap pushes the player in the next update, and Fly waits until they are
 * near enough to be warped there and released by End. Clients receive a remote call for each
 * stage, which they show, and they repeat the push themselves. No leap can begin until Rest has
 * replaced the initial value of _nextTick.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Items;
using Game.Match.Movement;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Visibility;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Specials;

/// <summary>Lets its player leap over obstacles that they run against.</summary>
/// <remarks>The server decides when. Clients run the same leap and show it.</remarks>
public sealed partial class JumpObstaclesController : GameNetworkBehaviour, IGameFixedUpdateObserver, IMatchRefereeObserver, ILake, IHealth
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const string Passive = "JumpObstacles";

    /// <summary>Distance in world units that a force of 1 moves the player.</summary>
    private const float DistancePerForce = 0.165f;

    /// <summary>Ticks after which the leap may end although the player has not reached the landing place.</summary>
    private const int TicksOfLeap = 5;

    private const float ToleranceGrowth = 1.1f;
    /// <summary>
    /// Marks a cancelled preparation in the range of the passive. The range of a real leap is a
    /// vector's length, so it cannot be negative.
    /// </summary>
    private const float CancelledRange = -1;
    private const float KneeHeight = 0.4f;

    /// <summary>Whether the player only leaps while another skill has set <see cref="IsActive"/>.</summary>
    [Field] private bool _isManuallyActivated;

    /// <summary>Greatest distance in world units to an obstacle.</summary>
    [Field] private float _colliderDistance = 1.5f;

    /// <summary>Greatest angle in degrees between the player's direction and the obstacle's side.</summary>
    [Field] private float _maxAngle = 60;

    /// <summary>Seconds between leaps.</summary>
    [Field] private float _cooldown = 2;

    [Field] private float _jumpMaxDistance = 11;
    /// <summary>
    /// Serves twice: as the shortest leap allowed, and as the first tolerance for having landed. It
    /// has to be positive, because Fly widens the tolerance by multiplying it.
    /// </summary>
    [Field] private float _jumpMinDistance = 0.8f;

    /// <summary>Distance in world units between the obstacle and the landing place.</summary>
    [Field] private float _maxDistanceBetweenColliders = 2;

    [Field] private LayerMask _jumpableLayers;
    [Field] private LayerMask _obstacleLayers;

    /// <summary>Seconds for which the player must run against the obstacle.</summary>
    [Field] private float _delayToJump;

    private LandingSearch _search = null!;
    private PlayerController _player = null!;
    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private HealthController _health = null!;
    private Collider _body = null!;
    private Vector3 _landing;
    private float _tolerance;
    /// <summary>
    /// Counts unbroken ticks of preparation. A value above zero also means that clients were told
    /// of it, so that CancelTimer knows whether there is anything to cancel.
    /// </summary>
    private int _preparedTicks;
    private int _leapTicks;
    /// <summary>
    /// The highest value blocks leaps until the match runs and EnableJumping sets a real tick.
    /// </summary>
    private int _nextTick = int.MaxValue;
    private bool _isSwimming;

    /// <summary>Whether this client has shown the preparation, but no leap and no cancellation yet.</summary>
    private bool _isPreparationShown;

    private JumpState _state;

    private enum JumpState
    {
        Ready,
        /// <summary>
        /// Lasts from Jump until the next update, in which Leap applies the force.
        /// </summary>
        Jumping,
        AfterJump,
    }

    /// <summary>Whether the player may leap, where another skill decides this.</summary>
    public bool IsActive { get; set; }

    /// <summary>
    /// Read only while preparing, so a hindrance that begins in mid-leap does not stop the leap.
    /// </summary>
    private bool IsHindered =>
        _isSwimming
        || _movement.IsLockedStunOnTick(Tick)
        || GetComponent<VisibilityController>() is { } visibility && visibility.HasType(VisibilityType.Barrel)
        || GetComponent<ItemToolsKitController>() is { IsPickingUp: true };

    [ExecutionDependency(typeof(MovementController))]
    public void FixedUpdateLoop()
    {
        if (!IsServer || !Core.RefereeHolder.MatchReferee.Exists() || !Core.RefereeHolder.MatchReferee.State.HasStarted())
            return;

        // Only one step runs per update, so a state set here takes effect in the next tick.
        switch (_state)
        {
            case JumpState.Ready: Prepare(); break;
            case JumpState.Jumping: Leap(); break;
            case JumpState.AfterJump: Fly(); break;
        }
    }

    void IMatchRefereeObserver.OnMatchStartRunning(bool isServer)
    {
        if (isServer)
            EnableJumping();
    }

    void ILake.StartSwimming() => _isSwimming = true;

    void ILake.StopSwimming() => _isSwimming = false;

    void ILake.StartUnderWater()
    {
    }

    void ILake.StopUnderWater(bool isGoingToGround)
    {
    }

    /// <summary>Ends the leap when the player dies. A player who is only knocked down still lands where they can lie.</summary>
    void IHealth.OnFall()
    {
        if (IsServer && _state != JumpState.Ready && !_health.IsOnGround)
            End();
    }

    protected override void AwakeCallback()
    {
        _player = GetComponent<PlayerController>()!;
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _health = GetComponent<HealthController>()!;
        _body = GetComponent<Collider>()!;
        _search = new LandingSearch(_jumpMaxDistance, _maxDistanceBetweenColliders, _jumpableLayers, _obstacleLayers);
    }

    protected override void StartCallback()
    {
        if (!IsServer)
            return;

        Core.RefereeHolder.AddObserver(this);
        // A player who starts while the match is already running gets the first cooldown here;
        // otherwise _nextTick could stay at its highest value.
        if (Core.RefereeHolder.MatchReferee is var referee && referee.Exists() && referee.State == MatchState.Running)
            EnableJumping();
    }

    protected override void OnDestroy()
    {
        Core.RefereeHolder?.RemoveObserver(this);
        base.OnDestroy();
    }

    [ClientCall] private partial void RpcPrepareJump();

    [ClientCall] private partial void RpcCancelJump();

    [ClientCall(IsForViewers = true)] private partial void RpcJump(Vector3 targetPosition);

    [ClientCall] private partial void RpcMoveToPosition(Vector3 force, int tick);

    [ClientCall] private partial void RpcLanded();

    private void OnRpcPrepareJump()
    {
        _isPreparationShown = true;
        SceneObject.StartPassive(new SpecialProperties(Passive));
    }

    private void OnRpcCancelJump()
    {
        _isPreparationShown = false;
        SceneObject.StartPassive(new SpecialProperties(Passive, Range: CancelledRange));
    }

    private void OnRpcJump(Vector3 targetPosition)
    {
        _isPreparationShown = false;
        // Measured from where this client sees the player now, so length and direction fit the
        // shown position rather than the server's.
        var way = targetPosition - Transform.Position;
        SceneObject.StopPassive(new SpecialProperties(Passive, Range: way.Length()) { MoveDir = way.ToVector2() });
    }

    private void OnRpcMoveToPosition(Vector3 force, int tick)
    {
        // The server has already added this force in Leap; a second one would double the push.
        if (IsServer || !_movement.Exists())
            return;

        _body.IsTrigger = true;
        _movement.AddForce(force, tick, MovementForceType.AnimationMove);
    }

    private void OnRpcLanded()
    {
        // A dead player's body stays a trigger; a living one becomes solid again. The server does
        // the same in End.
        if (!IsServer && _body.Exists())
            _body.IsTrigger = _health.IsDead();

        // Clients that did not see the player at the start of the leap were not told of it.
        if (_isPreparationShown)
            OnRpcCancelJump();
        else
            SceneObject.StopPassive(new SpecialProperties(Passive));
    }

    /// <summary>Starts the first cooldown of a match, which is twice as long.</summary>
    private void EnableJumping() => Rest(2 * _cooldown);

    private void Rest(float seconds)
    {
        // The cooldown counts from the call. With the default of 2 seconds, the first leap is
        // possible 4 seconds after EnableJumping, and later ones 2 seconds after the previous leap
        // began.
        _nextTick = Tick + ToTicksFromSeconds(seconds);
        _player.ServerNotifyStartCooldownBar(seconds);
    }

    private void Prepare()
    {
        if (_isManuallyActivated && !IsActive)
        {
            CancelTimer();
            return;
        }

        // The cheap checks come first, so the ray and the landing search are skipped during the
        // cooldown. One failed tick resets the count, so the delay must pass without a break.
        if (Tick < _nextTick || !_movement.Exists() || _health.IsDead() || IsHindered || !CanJump(out var landing))
        {
            CancelTimer();
            return;
        }

        if (_preparedTicks == 0)
            RpcPrepareJump();

        _preparedTicks++;
        // With a delay of zero the first suitable tick already leaps. The landing place is the one
        // found in this tick, not the one from the start of the preparation.
        if (_preparedTicks >= ToTicksFromSeconds(_delayToJump))
            Jump(landing);
    }

    private void CancelTimer()
    {
        // This method runs in every idle tick, so the check keeps it from sending a call each
        // time.
        if (_preparedTicks > 0)
            RpcCancelJump();

        _preparedTicks = 0;
    }

    private bool CanJump(out Vector3 landing)
    {
        var ahead = Transform.Forward;
        landing = default;
        // The order matters, as the search starts at the point that the ray hits. What counts is
        // the direction the player faces, compared with the reversed surface normal: at 60 degrees
        // the limit is 0.5, so facing the obstacle at 45 degrees (0.71) passes and at 70 degrees
        // (0.34) fails.
        return Physics.Raycast(Transform.Position + KneeHeight * Vector3.UnitY, ahead, out var obstacle, _colliderDistance, _jumpableLayers)
            && Vector3.Dot(-ahead, obstacle.Normal) > MathF.Cos(_maxAngle * (MathF.PI / 180))
            && _search.TryFind(obstacle.Point, ahead, out landing)
            && Core.BiomeManager.IsBiomeSafe(landing)
            && Vector3.Distance(landing, Transform.Position) >= _jumpMinDistance;
    }

    private void Jump(Vector3 landing)
    {
        (_state, _landing, _tolerance) = (JumpState.Jumping, landing, _jumpMinDistance);
        Rest(_cooldown);
        SetInertia(false);
        // These locks are set for the longest possible time, so the player stays locked until End
        // removes them under the same origin.
        _movement.LockMovement(LockOrigin.JumpObstacles, -1, int.MaxValue);
        _inventory.LockInventory(LockOrigin.JumpObstacles, -1, int.MaxValue);
        RpcJump(landing);
        foreach (var observer in SceneObject.Each<IPassiveServer>())
            observer.OnPassiveUsed(SkillSubCategory.JumpObstacles);
        foreach (var observer in SceneObject.Each<IJumpObstacles>())
            observer.OnStartJump();
    }

    private void Leap()
    {
        (_preparedTicks, _leapTicks, _state) = (0, 0, JumpState.AfterJump);
        _body.IsTrigger = true;
        // Converts the way into a force: 3.3 units divided by 0.165 give a force of 20.
        var force = (_landing - Transform.Position) / DistancePerForce;
        // The start lies ahead by the input delay, and clients get the same tick, so that both
        // sides can apply the push at the same time.
        var tick = Tick + GameConstants.InputDelay;
        _movement.AddForce(force, tick, MovementForceType.AnimationMove);
        RpcMoveToPosition(force, tick);
    }

    private void Fly()
    {
        // Lets a leap end even if something keeps the player from the exact place. With the
        // default of 0.8, the tolerance holds for five ticks, then grows to 0.88, 0.968 and so on
        // until it covers the remaining distance.
        if (++_leapTicks > TicksOfLeap)
            _tolerance *= ToleranceGrowth;

        if (Vector3.Distance(Transform.Position, _landing) > _tolerance)
            return;

        // Closes the remaining gap before End makes the body solid, which could otherwise happen
        // inside the obstacle.
        _movement.SyncWarp(_landing);
        End();
    }

    /// <summary>
    /// Undoes what Jump and Leap changed. OnFall may call it before Leap has run, so no step here
    /// may rely on the push having happened.
    /// </summary>
    private void End()
    {
        _state = JumpState.Ready;
        if (_body.Exists())
            _body.IsTrigger = _health.IsDead();
        if (_movement.Exists())
            _movement.UnlockMovement(LockOrigin.JumpObstacles, 0);

        _inventory.UnlockInventory(LockOrigin.JumpObstacles, 0);
        SetInertia(true);
        foreach (var observer in SceneObject.Each<IJumpObstacles>())
            observer.OnEndJump();

        RpcLanded();
    }

    /// <summary>
    /// Jump switches inertia off and End switches it on again; players without an InertiaController
    /// are left as they are.
    /// </summary>
    private void SetInertia(bool isAffected)
    {
        if (GetComponent<InertiaController>() is { } inertia)
            inertia.SetAffectedByInertia(isAffected);
    }
}
