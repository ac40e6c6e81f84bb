using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;

namespace Game.Match.Weapons;

/// <summary>One projectile that flies straight until it hits something or reaches the end of its range.</summary>
/// <remarks>Its position depends only on the tick, so server and clients see the same flight. The server decides on hits.</remarks>
[Spawned]
[Reusable]
public sealed partial class ProjectileController : GameNetworkBehaviour, IGameFixedUpdateObserver, ICollisionCheckerInterface
{
    /// <summary>
    /// The factors of the speed at the start, and of its loss until the end. A projectile starts faster than its speed and arrives slower.
    /// </summary>
    private const float FirstSpeed = 1.8f;
    private const float SpeedLoss = 1.6f;

    /// <summary>Height in world units above which a target is not hit.</summary>
    private const float HighestTarget = 1;

    private const float RangeTolerance = 0.01f;

    internal const string TrailData = "ProjectileTrailKnockback";

    private HitController _hitController = null!;
    private TrailKnockback? _trail;
    private PlayerLatencyController? _latencyController;
    private SceneObject? _hitPlayer;
    private Vector3 _collisionPosition;
    private float _speedPerTick;
    private int _ticksToDie;
    private int _testedTick;
    private bool _isColliding;

    [Sync] public partial ProjectileProperties ProjectileProperties { get; private set; }

    /// <summary>On the server, sets the properties before the projectile is spawned.</summary>
    public void SetupProjectile(ProjectileProperties properties) => ProjectileProperties = properties;

    public Vector3 GetPosition(int tick)
    {
        var ticks = Math.Clamp(tick - ProjectileProperties.SpawnTick, 0, _ticksToDie);
        var distance = _speedPerTick * (FirstSpeed * ticks - SpeedLoss / _ticksToDie * 0.5f * ticks * ticks);
        var place = ProjectileProperties.Origin + ProjectileProperties.Dir * distance;
        return new Vector3(place.X, 0, place.Y);
    }

    public Vector3 GetCurrentPosition() => GetPosition(Tick);

    /// <summary>The share of its range that the projectile has flown.</summary>
    public float CalculateTravelledDistancePercentage() =>
        ProjectileProperties.MaxDistance > 0 ? Math.Clamp(TravelledDistance / ProjectileProperties.MaxDistance, 0, 1) : 0;

    public bool CollideWithPoint(Vector3 point) => Vector3.Distance(Transform.Position, point) <= ProjectileProperties.ProjectileRadius;

    public bool CollidingWithCollider(Collider otherCollider) =>
        _hitController.Reaches(otherCollider, ProjectileProperties.ProjectileRadius, ProjectileProperties.PlayerNetId, CheckTick);

    [ExecutionDependency(typeof(MovementController), typeof(MovementSyncController), typeof(MovementEntityInterpolationController))]
    public void FixedUpdateLoop()
    {
        if (Tick < ProjectileProperties.SpawnTick)
            return;

        Transform.Position = GetCurrentPosition();
        if (CheckCollision())
            Collide();
        else
            PushAside(ProjectileProperties.ProjectileRadius + (_trail?.Data.DistanceFromCenter ?? 0));

        if (!_isColliding && TravelledDistance < ProjectileProperties.MaxDistance - RangeTolerance && _ticksToDie > 0)
            return;

        End();
    }

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;

    protected override void StartCallback()
    {
        _speedPerTick = ProjectileProperties.Speed / GameConstants.TicksPerSecond;
        _ticksToDie = _speedPerTick > 0 ? (int)MathF.Ceiling(ProjectileProperties.MaxDistance / _speedPerTick) : 0;
        _latencyController = GameNetworkHelper.GetObjectFromNetIdValue<PlayerLatencyController>(ProjectileProperties.PlayerNetId);
        _trail = TrailKnockback.Of(GameNetworkHelper.GetObjectFromNetIdValue(ProjectileProperties.PlayerNetId), ProjectileProperties.Category, TrailData);
        _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstaclesProjectileHitMask);
    }

    internal float TravelledDistance => Vector2.Distance(new Vector2(Transform.Position.X, Transform.Position.Z), ProjectileProperties.Origin);

    /// <summary>The tick whose positions the shooter saw.</summary>
    private int CheckTick => Tick - (_latencyController.Exists() ? _latencyController.LerpTicks : 0);

    [ClientCall] private partial void RpcOnServerCollide(uint hitNetId, Vector2 collision);

    [ClientCall] private partial void RpcOnServerMissed();

    private bool CheckCollision()
    {
        var shot = ProjectileProperties;

        // Tests the whole path since the last test. Otherwise a projectile that a client receives late could pass through a wall.
        var isFirst = Tick == shot.SpawnTick;
        var testedTick = Math.Max(_testedTick, shot.SpawnTick);
        _testedTick = Tick;
        var hits = _hitController.CheckHitColliders(
            shot.ProjectileRadius,
            shot.PlayerNetId,
            CheckTick,
            rayCastLayer: 0,
            // A smaller radius, so that a player beside a rock can shoot past it, as the hint on the ground shows.
            reduceHitRadiusOnObstacle: true,
            isFirst ? null : GetCurrentPosition(),
            isFirst ? null : GetPosition(testedTick),
            GameplayHelper.DodgeMask);
        if (_hitController.NotifyDodgesAndReturnFirstNonDodgeableHit(hits) is not { } hit || hit.HitCollider.Transform.Position.Y > HighestTarget)
            return false;

        // Moved back to the point of impact, as the position at the end of the tick may lie behind the target.
        Transform.Position = hit.HitPoint with { Y = Transform.Position.Y };
        _hitPlayer = hit.HitCollider.SceneObject;
        Deliver(hit.HitPoint, _hitPlayer);
        return true;
    }

    private void Deliver(Vector3 place, SceneObject target)
    {
        var shot = ProjectileProperties;
        var owner = GameNetworkHelper.GetObjectFromNetIdValue(shot.PlayerNetId);
        if (owner.Exists() && (1 << target.Layer & GameplayHelper.PlayerDamageMask) != 0)
        {
            foreach (var observer in owner.GetComponents<IHitCategory>())
                observer.OnHitCategory(shot.Category);
        }

        var data = new HitData(
            shot.PlayerNetId,
            shot.AttackId,
            shot.Damage,
            shot.Knockback + (_trail?.Strength ?? 0),
            new Vector3(shot.Dir.X, 0, shot.Dir.Y),
            place,
            CalculateTravelledDistancePercentage(),
            shot.Category,
            shot.SubCategory,
            shot.IsCritical,
            shot.StatusShootArray);
        foreach (var receiver in target.GetComponents<IHit>())
            receiver.OnReceiveHit(data);
    }

    /// <param name="behind">Distance in world units behind the projectile.</param>
    private void PushAside(float behind)
    {
        if (_trail == null || !IsServer)
            return;

        var ahead = new Vector3(ProjectileProperties.Dir.X, 0, ProjectileProperties.Dir.Y);
        _trail.Push(_hitController, ProjectileProperties.PlayerNetId, Transform.Position - ahead * behind, ahead, CalculateTravelledDistancePercentage(), CheckTick);
    }

    private void Collide()
    {
        _isColliding = true;
        _collisionPosition = Transform.Position;
        if (IsServer)
        {
            var hitNetId = _hitPlayer!.GetComponent<NetworkIdentity>() is { } identity ? identity.NetId : 0;
            RpcOnServerCollide(hitNetId, new Vector2(_collisionPosition.X, _collisionPosition.Z));
        }
    }

    private void End()
    {
        Enabled = false;
        if (GameCore.IsClient)
        {
            foreach (var observer in GetComponents<IProjectile>())
                observer.OnClientHitTarget();
        }

        if (!IsServer)
            return;

        if (_isColliding)
        {
            TellOwner();
        }
        else
        {
            RpcOnServerMissed();
            PushAside(0);
        }

        Unspawn();
    }

    private void TellOwner()
    {
        var owner = GameNetworkHelper.GetObjectFromNetIdValue(ProjectileProperties.PlayerNetId);
        if (!owner.Exists())
            return;

        foreach (var observer in owner.GetComponents<IProjectile>())
            observer.ServerOnHit(owner, _hitPlayer!, ProjectileProperties.AttackId);
    }

    private void OnRpcOnServerCollide(uint hitNetId, Vector2 collision)
    {
        Enabled = false;

        // After a lost packet, the hit arrives before the projectile has reached its target here.
        var target = GameNetworkHelper.GetObjectFromNetIdValue(hitNetId);
        if (!_isColliding && target.Exists())
        {
            Transform.Position = new Vector3(collision.X, Transform.Position.Y, collision.Y);
            Deliver(Transform.Position, target);
        }

        foreach (var observer in GetComponents<IProjectile>())
        {
            if (!_isColliding)
                observer.OnClientHitTarget();

            observer.OnServerHitTarget(_isColliding ? _collisionPosition : new Vector3(collision.X, Transform.Position.Y, collision.Y), hitNetId);
        }
    }

    private void OnRpcOnServerMissed()
    {
        Enabled = false;
        foreach (var observer in GetComponents<IProjectile>())
            observer.OnServerMissedTarget();
    }
}
