/*
 * Runs the bat's flight from take-off to a landing or a bite. ServerExecute records the start,
 * takes off and tells the clients; FixedUpdateLoop then ends the flight on time-out or stun, or on
 * the server finds a target and attacks it. Time-out, stun, cancel, shot, fall and bite all lead
 * to Finish, which reverts TakeOff and sets the cooldown. _isFlying is the local state that guards
 * both ends, while the synchronised StartTick gives clients the time base and tells them of a
 * start or end they missed.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Arena;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Visibility;
using Game.Match.Weapons;

namespace Game.Match.Animals;

/// <summary>Lets the bat fly low over water, fences and fire, until it dives at the first enemy within reach and drinks from them.</summary>
/// <remarks>The server selects the target. The clients only show the flight.</remarks>
public sealed partial class LowFlightController
    : GameNetworkBehaviour, IGameFixedUpdateObserver, IActiveSkill, IDynamicSkill, ICancellableSkill, IShootable, IFlyOverWater, IHealth
{
    private const string Flight = "LowFlight";
    private const string Landing = "LowFlight_Land";
    private const string Bite = "LowFlight_Bite";
    /// <summary>
    /// Lies below 1, so that each test of StartTick for a positive value treats it as no flight.
    /// </summary>
    private const int NotSet = -1;
    /// <summary>
    /// The comparison is strict, so the first search for a target happens 6 ticks after the start.
    /// </summary>
    private const int StartAttackDelayInTicks = 5;
    private const float Reach = 3;
    private const float SecondsOfSwoop = 0.25f;
    private const float BounceForce = 5;
    private const float ShortestWay = 1e-5f;

    private MovementController _movement = null!;
    private HealthController _health = null!;
    private InertiaController? _inertia;
    private GameInventoryController _inventory = null!;
    private PlayerLatencyController? _latency;
    private HitController _hits = null!;
    private VisibilityController? _visibility;
    private ObstaclePassPlayerController? _obstaclePass;
    private LowFlightProperties? _properties;
    private SpeedShare _speed;
    private Tween _swoop;
    private bool _isFlying;

    public event Action<SceneObject>? OnStarted;

    public event Action<SceneObject>? OnFinished;

    [Sync] private partial int StartTick { get; set; } = NotSet;

    /// <summary>
    /// Gives the flight time that is left, never below 0. With 15 ticks left and, for example, 30
    /// ticks per second it gives 0.5; without the cast to float, the integer division would give 0.
    /// </summary>
    public float FlyOverWaterSeconds => StartTick < 1 ? 0 : Math.Max((Properties.DurationInTicks - ElapsedTicks) / (float)GameConstants.TicksPerSecond, 0);

    /// <summary>
    /// Built on first use from the skill in the special slot and then kept. LowFlightProperties
    /// reads its values once, so changed skill data has no effect here until RebuildProperties is
    /// called.
    /// </summary>
    private LowFlightProperties Properties => _properties ??= new LowFlightProperties(_inventory.GetSkillInSlot(InventorySlotType.Special)!.SkillData);

    private int ElapsedTicks => Tick - StartTick;

    private int LerpTicks => _latency.Exists() ? _latency.LerpTicks : 0;

    public bool InUse() => _isFlying;

    public bool CanCancel() => _isFlying;

    public void Cancel() => Finish(withLanding: true);

    /// <summary>Makes the next access read the skill's present values.</summary>
    public void RebuildProperties() => _properties = null;

    public void ServerExecute(SkillProfile skill, SpecialGameInputSystem activeInput)
    {
        if (!ServerOnly() || _isFlying)
            return;

        // Counts from the tick of the input, not from the present one: an input of tick 100 that
        // is handled at tick 103 has already used 3 ticks of the flight.
        StartTick = activeInput.Special.InputTick;
        TakeOff();
        RpcClientExecute();
    }

    /// <summary>Empty, because the server starts the flight on clients with a call of its own.</summary>
    public void ClientExecute(SkillProfile skill, SpecialGameInputSystem activeInput)
    {
    }

    [ExecutionDependency(typeof(MovementController), typeof(MovementSyncController), typeof(MovementEntityInterpolationController))]
    public void FixedUpdateLoop()
    {
        // On a client the call that starts the flight may come before the synchronised StartTick;
        // at tick 500 the elapsed time would then be 501 and end the flight at once. During the
        // swoop neither time-out nor stun is checked, so the bite can complete.
        if (!_isFlying || StartTick <= 0 || _swoop.IsAlive)
            return;

        // Server and clients both check for the end, but only the server looks for prey, and only
        // in a tick in which the flight goes on.
        if (ElapsedTicks >= Properties.DurationInTicks || !_movement.Exists() || _movement.IsLockedStunOnTick(Tick))
            Finish(withLanding: true);
        else if (IsServer && ElapsedTicks > StartAttackDelayInTicks && FindTarget() is { } target)
            Attack(target);
    }

    /// <summary>
    /// Finish returns at once if the bat is not flying, so a shot on the ground changes nothing.
    /// </summary>
    void IShootable.OnPlayerShot(SkillCategory category, SkillSubCategory subCategory, short damage, int projectileId) => Finish(withLanding: true);

    void IHealth.OnFall() => Finish(withLanding: true);

    protected override void AwakeCallback()
    {
        _movement = GetComponent<MovementController>()!;
        _health = GetComponent<HealthController>()!;
        _inertia = GetComponent<InertiaController>();
        _inventory = GetComponent<GameInventoryController>()!;
        _latency = GetComponent<PlayerLatencyController>();
        _hits = GetComponent<HitController>()!;
        _visibility = GetComponent<VisibilityController>();
        _obstaclePass = GetComponent<ObstaclePassPlayerController>();
    }

    /// <summary>A client that sees the bat only during its flight has to start the flight as well.</summary>
    protected override void StartCallback()
    {
        if (!IsServer && StartTick > 0)
            TakeOff();
    }

    protected override void OnDestroy()
    {
        _swoop.Kill();
        base.OnDestroy();
    }

    [ClientCall] private partial void RpcClientExecute();

    [ClientCall(IsForViewers = true)] private partial void RpcStartAttack(Vector3 position);

    [ClientCall] private partial void RpcFinishAttack();

    /// <summary>A client may not notice what ended the flight, for example a stun.</summary>
    private void OnStartTickChanging(int startTick)
    {
        if (!IsServer && startTick == NotSet)
            Finish(withLanding: true);
    }

    private void OnRpcClientExecute()
    {
        // StartCallback may have started this flight already; the flag keeps the immunity and
        // OnStarted from being applied a second time.
        if (!IsServer && !_isFlying)
            TakeOff();
    }

    private void OnRpcStartAttack(Vector3 position)
    {
        if (IsServer)
            return;

        TurnTo(position);
        // Other clients only turn the bat. No arrival action is passed, because the server decides
        // about the bite and announces it with RpcFinishAttack.
        if (IsLocalPlayer)
            Swoop(position, onArrival: null);
    }

    private void OnRpcFinishAttack()
    {
        if (IsServer)
            return;

        SceneObject.StopSpecial(new SpecialProperties(Bite));
        Finish(withLanding: false);
    }

    /// <summary>
    /// Each change made here, to speed, inertia, obstacle pass and water immunity, has its
    /// counterpart in Finish. An addition needs one too, or it would outlast the flight.
    /// </summary>
    private void TakeOff()
    {
        _isFlying = true;
        if (IsServer)
            _speed.Set(_movement, Properties.BonusSpeed);
        if (_inertia.Exists())
            _inertia.SetAffectedByInertia(false);
        if (_obstaclePass.Exists())
            _obstaclePass.SetStartObstaclePass();

        _inventory.AddLockOriginImmunityToAllSkills(LockOrigin.Water);
        if (GameCore.IsClient)
            SceneObject.StartSpecial(new SpecialProperties(Flight));

        OnStarted?.Invoke(SceneObject);
    }

    private HitInfo? FindTarget()
    {
        _hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        // The query is given a tick that lies LerpTicks in the past, whereas IsPrey measures the
        // distance between present positions, so a target has to pass both.
        var found = _hits.GetNearestListEligibleTarget(Reach, NetId, Tick - LerpTicks, GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false);
        foreach (var hit in found)
        {
            if (IsPrey(hit.HitCollider))
                return hit;
        }

        return null;
    }

    /// <summary>
    /// Asked when a target is chosen and again when the swoop arrives, so prey that has died,
    /// become invincible or got out of reach in the meantime is not bitten. A target without a
    /// VisibilityController, or of the Barrel type, counts as visible.
    /// </summary>
    private bool IsPrey(Collider target) =>
        target.Exists()
        && target.SceneObject != SceneObject
        && target.GetComponent<HealthController>() is { Invincible: false } health && !health.IsDead()
        && !target.GetComponent<DestructibleBoxController>().Exists()
        && (target.GetComponent<VisibilityController>() is not { } visibility
            || visibility.HasType(VisibilityType.Barrel)
            || visibility.IsVisibleBy(_visibility) != VisibilityStatus.Invisible)
        && Vector3.Distance(Transform.Position, target.Transform.Position) <= Reach;

    private void Attack(HitInfo hit)
    {
        var position = hit.HitCollider.Transform.Position with { Y = 0 };
        var direction = TurnTo(position);
        // Keeps the player from steering during the swoop. The lock is given the longest possible
        // duration, and Finish removes it.
        _movement.LockMovement(LockOrigin.LowFlightSpecial, -1, int.MaxValue);
        RpcStartAttack(position);
        Swoop(position, () =>
        {
            if (IsPrey(hit.HitCollider))
                Drink(hit);

            // Throws the bat back the way it came: a swoop along (0, 0, 1) gives a force of (0, 0,
            // -5). The direction dates from before the swoop, as the bat is at the target by now.
            // The bounce follows even if the prey got away.
            _movement.AddSyncForce(-BounceForce * direction, Tick, MovementForceType.Dash);
            if (GameCore.IsClient)
                SceneObject.StopSpecial(new SpecialProperties(Bite));

            RpcFinishAttack();
            Finish(withLanding: false);
        });
    }

    /// <summary>Moves the bat to its target, on the server and on its player's own client.</summary>
    private void Swoop(Vector3 position, Action? onArrival)
    {
        _swoop = Tween.Value(Transform.Position, position, SecondsOfSwoop, Fly);
        if (onArrival != null)
            _swoop.OnComplete(onArrival);

        void Fly(Vector3 place)
        {
            // A step of the tween must not move a bat whose flight has ended.
            if (_isFlying && _movement.Exists())
                _movement.SyncState(new PlayerState(place, Tick, isMoving: false));
        }
    }

    /// <summary>
    /// Turns the bat and returns the unit direction, or zero if the position is practically its
    /// own, because normalising a zero vector would give NaN.
    /// </summary>
    private Vector3 TurnTo(Vector3 position)
    {
        var way = position - Transform.Position;
        if (way.Length() <= ShortestWay)
            return Vector3.Zero;

        Transform.Rotation = Rotation.Yaw(Rotation.YawOf(way));
        return Vector3.Normalize(way);
    }

    private void Drink(HitInfo hit)
    {
        var target = hit.HitCollider;
        if (_health.CurrentHealth < _health.MaxHealth && target.GetComponent<PlayerController>().Exists())
        {
            // Computed before the hit is delivered, so it is based on the target's state before
            // the bite. The heal is rounded up: a share of 0.5 of 75 damage gives 37.5, so 38.
            var dealt = target.GetComponent<HealthController>()!.CalculateTookDamageWithoutMutations(Properties.AttackDamage);
            _health.HealAmount((int)MathF.Ceiling(Properties.LifeStealDamagePercent * dealt), ChangeHealthOrigin.HealLowFlightLifeSteal, false);
        }

        HitDelivery.Deliver(target.SceneObject, new HitData(
            NetId, -1, Properties.AttackDamage, 0, hit.HitDir, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.LowFlight, IsCritical: false, StatusShootArray: null));
    }

    /// <param name="withLanding">Whether to show the landing. It is not shown if the bat has bitten.</param>
    private void Finish(bool withLanding)
    {
        if (!_isFlying)
            return;

        // Cleared before anything else, so that a call to Finish from a handler of OnFinished or
        // from the change of StartTick returns at once.
        _isFlying = false;
        _swoop.Kill();
        if (IsServer)
            _speed.Set(_movement, 0);
        if (_inertia.Exists())
            _inertia.SetAffectedByInertia(true);
        if (_obstaclePass.Exists())
            _obstaclePass.StopObstaclePass();

        _inventory.RemoveLockOriginImmunityFromAllSkills(LockOrigin.Water);
        if (IsServer && _movement.Exists())
        {
            _movement.UnlockMovement(LockOrigin.LowFlightSpecial, 0);
            _movement.ReturnToGround();
        }

        if (withLanding && GameCore.IsClient)
            SceneObject.StopSpecial(new SpecialProperties(Landing));

        OnFinished?.Invoke(SceneObject);
        // Has to come before StartTick is reset, since ElapsedTicks is counted from it. The
        // cooldown depends on the share of the flight that was used, for example 0.5 after 30 of
        // 60 ticks.
        _inventory.SetSpecialReady(Tick + (_latency.Exists() ? _latency.TicksLatency : 0) + Properties.GetTicksCooldownBasedOnTimePassed(ElapsedTicks));
        StartTick = NotSet;
    }
}
