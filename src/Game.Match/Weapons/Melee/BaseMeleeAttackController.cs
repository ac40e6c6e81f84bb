using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Platform.Geometry;
using Game.Platform.Objects;

namespace Game.Match.Weapons;

/// <summary>Moves its player forward over a distance, or until they touch something, and then hits.</summary>
/// <remarks>The server moves the player and decides on hits. The player's own client detects walls by itself.</remarks>
[Reusable]
public abstract partial class BaseMeleeAttackController : GameNetworkBehaviour, IGameFixedUpdateObserver, IInterruptible
{
    private const int AdditionalTicksToCheckCollision = 2;
    private const float FirstSpeed = 1.25f;
    private const float SpeedLoss = 0.5f;
    private const float LowestSpeed = 0.75f;

    /// <summary>The share of the distance that may be left when the attack hits.</summary>
    private const float EarlyHitShare = 0.15f;

    private const float ShortestDirection = 1e-5f;
    private const float BodyMargin = 0.3f;

    /// <summary>Seconds for which the attacker looks at the target of the hit.</summary>
    private const float SecondsTurned = 0.25f;

    /// <summary>How far a blow throws its target, in world units.</summary>
    private const float ThrownAhead = 2;

    private const string TrailData = "MeleeTrailKnockback";

    private readonly Gusts _gusts = new();
    private TrailKnockback? _trail;
    private Action? _stopLooking;
    private Vector3 _origin;
    private float _nextGust;
    private MovementController _movementController = null!;
    private GameInventoryController _inventoryController = null!;
    private HitController _hitController = null!;
    private PlayerLatencyController? _latencyController;
    private float _totalRadius;
    private float _range;
    private float _totalRange;
    private float _speed;
    private Vector3 _lastStep;
    private int _ticksToDie;
    private int _ticks;
    private int _startTick;
    private bool _hitCalled = true;
    private bool _finishedByTimeCalled = true;
    private bool _alreadyCollide;

    /// <summary>The direction of the attack as a unit vector; zero without one.</summary>
    protected Vector3 Direction { get; private set; }

    /// <summary>The last tick in which the attack can hit; -1 before the first attack.</summary>
    protected int StopTick { get; private set; } = -1;

    protected int Knockback { get; private set; }

    protected MovementController Movement => _movementController;

    protected GameInventoryController Inventory => _inventoryController;

    /// <summary>Whether the attack takes its victim along to the end of the distance.</summary>
    protected virtual bool CarriesOn => false;

    /// <summary>Whether the attacker stops at water, and hits from there.</summary>
    protected virtual bool StopsAtWater => false;

    /// <summary>The category of the weapon or skill.</summary>
    protected virtual SkillCategory Category => SkillCategory.Special;

    /// <summary>The share of the distance that the attacker has moved.</summary>
    private float Travelled => 1 - _range / _totalRange;

    private int LerpTicks => _latencyController.Exists() ? _latencyController.LerpTicks : 0;

    private int TicksLatency => _latencyController.Exists() ? _latencyController.TicksLatency : 0;

    [ExecutionDependency(typeof(MovementController), typeof(MovementSyncController), typeof(MovementEntityInterpolationController))]
    public virtual void FixedUpdateLoop()
    {
        if (!_movementController.Exists())
            return;

        if (!_hitCalled && Tick > StopTick)
            TryHit(hasCollided: false);
        if (!_finishedByTimeCalled && Tick > StopTick)
        {
            _finishedByTimeCalled = true;
            OnFinishMeleeAttackByTime();
        }

        if (Tick < _startTick || Tick > StopTick)
            return;

        if (_movementController.IsLockedStunOnTick(Tick))
        {
            InterruptMeleeAttack();
            return;
        }

        if (_range <= EarlyHitShare * _totalRange && !_hitCalled)
            TryHit(hasCollided: false);

        TryCheckCollision();
        if (IsServer && _trail != null && !_alreadyCollide)
            PushAside(_trail);
        if (IsServer && _range > 0)
            Advance();

        _ticks++;
    }

    /// <summary>Ends the attack when its player can no longer act. It does not hit any more.</summary>
    void IInterruptible.Interrupt()
    {
        var isUnderWay = !_hitCalled;
        if (!isUnderWay && Tick > StopTick)
            return;

        Abandon();
        if (isUnderWay)
            OnTryHitMeleeAttack(hasCollided: false);
    }

    protected void SetupAttack(Vector3 direction, int startTick, float speed, float range, int knockback)
    {
        Direction = direction.Length() > ShortestDirection ? Vector3.Normalize(direction) : Vector3.Zero;
        (_totalRange, _range, _speed, Knockback) = (range, range, speed / GameConstants.TicksPerSecond, knockback);
        _trail = TrailKnockback.Of(SceneObject, Category, TrailData);
        if (_trail != null)
            (Knockback, _origin, _nextGust) = (knockback + _trail.Strength, Transform.Position, _trail.Data.InitialDistance);

        var latency = IsLocalPlayer ? LatencyTicks : TicksLatency;
        _startTick = startTick + Math.Max(0, latency - GameConstants.InputDelay + 1);
        (_ticks, _lastStep) = (0, Vector3.Zero);
        _alreadyCollide = _hitCalled = _finishedByTimeCalled = false;
        _ticksToDie = _speed > 0 ? (int)MathF.Ceiling(range / _speed) : 0;
        StopTick = _startTick + _ticksToDie + 1;
        _inventoryController.SetInventoryToBufferMode(_ticksToDie);
        OnStartMeleeAttack();
    }

    protected abstract void OnStartMeleeAttack();

    /// <summary>Called once in each attack, when it hits.</summary>
    protected abstract void OnTryHitMeleeAttack(bool hasCollided);

    /// <summary>Whether the attack ends at a player or an obstacle within its reach, or goes on.</summary>
    protected virtual bool CanTouch(Collider target) => true;

    /// <summary>Called when the attack has touched something, which may be a wall.</summary>
    protected abstract void OnHitPlayer(HitInfo hit);

    /// <summary>Called once in each attack, when it can no longer hit.</summary>
    protected virtual void OnFinishMeleeAttackByTime()
    {
    }

    /// <summary>Called in each tick of the attack in which the attacker is stunned.</summary>
    protected virtual void InterruptMeleeAttack()
    {
    }

    /// <summary>Ends the attack at once, without further hits or callbacks.</summary>
    protected void Abandon()
    {
        (_hitCalled, _finishedByTimeCalled, _range, StopTick) = (true, true, 0, -1);
        _inventoryController.ForceUnlockBufferMode();
    }

    /// <summary>On the server, turns the attacker towards the target of a hit, on all machines.</summary>
    protected void TurnTo(HitInfo hit)
    {
        if (!IsServer)
            return;

        // Looks where the blow throws the target, as an attacker often hits late, when it has run past.
        var way = hit.HitCollider.GetComponent<NetworkIdentity>().Exists() ? hit.HitCollider.Transform.Position + ThrownAhead * Direction - Transform.Position : hit.HitDir;
        RpcRotateCharByDirection(way.ToVector2());
    }

    protected override void AwakeCallback()
    {
        _movementController = GetComponent<MovementController>()!;
        _inventoryController = GetComponent<GameInventoryController>()!;
        _hitController = GetComponent<HitController>()!;
        _latencyController = GetComponent<PlayerLatencyController>();
    }

    protected override void StartCallback() =>
        _totalRadius = GetComponent<Collider>() is { } body ? (body.Bounds.Extents.Length() + BodyMargin) * 2 : 1;

    [ClientCall] private partial void RpcAddUniqueForce(Vector2 force, int moveTick);

    protected override void OnDestroy()
    {
        _gusts.Destroy();
        base.OnDestroy();
    }

    [ClientCall] private partial void RpcUnlockInventoryBufferMode();

    [ClientCall(Channel = 3)] private partial void RpcShowKnockbackParticle(Vector2 position, Vector2 direction);

    [ClientCall] private partial void RpcRotateCharByDirection(Vector2 direction);

    [TargetCall] private partial void TargetOnCollide(NetworkConnection connection, int stopTick);

    private void PushAside(TrailKnockback trail)
    {
        Push(trail, Transform.Position - Direction * trail.Data.DistanceFromCenter);
        if (Vector3.Distance(Transform.Position, _origin) < _nextGust || Travelled > trail.Data.EndTravelledPercentage)
            return;

        RpcShowKnockbackParticle((_origin + Direction * _nextGust).ToVector2(), Direction.ToVector2());
        _nextGust += trail.Data.DistanceBetweenEffect;
    }

    private void Push(TrailKnockback trail, Vector3 center)
    {
        _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        trail.Push(_hitController, NetId, center, Direction, Travelled, Tick - LerpTicks);
    }

    private void TryHit(bool hasCollided)
    {
        _hitCalled = true;
        if (IsServer && _trail != null && !hasCollided)
            Push(_trail, Transform.Position);

        OnTryHitMeleeAttack(hasCollided);
    }

    private void Advance()
    {
        var step = _speed * MathF.Max(FirstSpeed - SpeedLoss * _ticks / _ticksToDie, LowestSpeed);
        Push(step, _startTick + _ticks + 1);
        _range -= step;
        if (_range > 0)
            return;

        _inventoryController.ForceUnlockBufferMode();
        RpcUnlockInventoryBufferMode();
        StopTick = Math.Min(StopTick, Tick + AdditionalTicksToCheckCollision);
    }

    private void Push(float step, int moveTick)
    {
        if (StopsAtWater)
        {
            // A step for the next tick starts where the last step will end.
            var place = moveTick > Tick ? Transform.Position + _lastStep : Transform.Position;
            step = GameCore.Instance!.BiomeManager.GetDryWay(place, Direction, step);
        }

        _lastStep = Direction * step;
        if (step == 0)
            return;

        var force = _lastStep.ToVector2();
        _movementController.AddUniqueForce(force, moveTick, moveTick, ignoreLock: true);
        RpcAddUniqueForce(force, moveTick);
    }

    private void TryCheckCollision()
    {
        if (_alreadyCollide)
            return;

        if (Touches(GameplayHelper.ObstacleHitMask))
        {
            StopTick = 0;
            _inventoryController.ForceUnlockBufferMode();
        }
        else if (IsServer && Touches(GameplayHelper.PlayerDamageMask))
        {
            if (!CarriesOn)
                StopTick = Math.Min(StopTick, Tick + TicksLatency);

            _inventoryController.ForceUnlockBufferMode();
        }

        if (_alreadyCollide && IsServer && !GameCore.IsClient && Connection is { IsReady: true } owner)
            TargetOnCollide(owner, StopTick);
    }

    private bool Touches(int mask)
    {
        _hitController.SetCollisionMask(mask);
        var radius = _totalRadius * Math.Clamp((Tick - _startTick) / (float)GameConstants.AttackTicksForMaxRadius, 0, 1);
        var count = _hitController.CheckHitColliders(
            radius, NetId, Tick - LerpTicks, rayCastLayer: 0, reduceHitRadiusOnObstacle: true, additionalLayerMask: GameplayHelper.DodgeMask);
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, count))
        {
            if (!CanTouch(hit.HitCollider))
                continue;

            if (!_hitCalled)
                TryHit(hasCollided: true);

            _alreadyCollide = true;
            OnHitPlayer(hit);
            return true;
        }

        return false;
    }

    private void OnRpcAddUniqueForce(Vector2 force, int moveTick)
    {
        if (!IsServer)
            _movementController.AddUniqueForce(force, moveTick, moveTick, ignoreLock: true);
    }

    private void OnRpcRotateCharByDirection(Vector2 direction)
    {
        if (direction.Length() > ShortestDirection)
            LookAt(direction);
    }

    private void LookAt(Vector2 direction)
    {
        Transform.Rotation = Rotation.Yaw(Rotation.YawOf(direction.ToVector3()));
        foreach (var aimed in SceneObject.Each<IAimWeapon>())
        {
            aimed.UnlockAllRotationChange();
            aimed.ForceAimRotation(direction);
            aimed.LockAllRotationChange();
        }

        CallLater(SecondsTurned, _stopLooking ??= SceneObject.ReleaseAim);
    }

    private void OnRpcShowKnockbackParticle(Vector2 position, Vector2 direction)
    {
        _gusts.Restart(null);
        _gusts.Blow(position.ToVector3(), direction.ToVector3());
    }

    private void OnRpcUnlockInventoryBufferMode() => _inventoryController.ForceUnlockBufferMode();

    private void OnTargetOnCollide(int stopTick)
    {
        if (!_hitCalled)
            TryHit(hasCollided: true);

        _inventoryController.ForceUnlockBufferMode();
        StopTick = stopTick;
    }
}
