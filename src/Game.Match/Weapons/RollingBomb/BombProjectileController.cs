/*
 * Moves a thrown bomb along a straight line and ends it with an explosion. StartCallback derives
 * its speed and lifetime from the synced properties, so these must be set before the spawn.
 * FixedUpdateLoop then places the bomb for each tick, CheckCollision sweeps the way it took, and
 * End stops it. On a client, End only tells the IProjectile observers; the server also sends the
 * result to clients, deals the damage in Explode and unspawns the bomb.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>A bomb that rolls until it touches something or reaches the end of its range, and explodes there.</summary>
[Spawned]
[Reusable]
public sealed partial class BombProjectileController : GameNetworkBehaviour, IGameFixedUpdateObserver, ICollisionCheckerInterface
{
    /// <summary>
    /// The factors of the speed at the start, and of its loss until the end. The bomb starts faster than its speed and nearly stops.
    /// </summary>
    private const float FirstSpeed = 1.9f;
    private const float SpeedLoss = 1.8f;

    /// <summary>Ticks before the explosion at which the bomb counts as thrown, for the smaller bombs that it scatters.</summary>
    private const int FuseTicks = 10;

    /// <summary>Distance in world units between a wall and a bomb that explodes at it.</summary>
    private const float DistanceToWall = 0.1f;

    private HitController _hitController = null!;
    private PlayerLatencyController? _latencyController;
    /// <summary>
    /// The object of the collider that was touched, which can also be an obstacle, as the collision
    /// mask covers both. End reads it only after a collision, which has set it on the same tick.
    /// </summary>
    private SceneObject? _hitPlayer;
    private float _speed;
    private int _ticksToDie;

    [Sync] public partial BombProjectileProperties BombProjectileProperties { get; private set; }

    /// <summary>
    /// Hits are tested in the past by the latency of the thrower: with LerpTicks of 4 at tick 100,
    /// this is 96. Without a latency controller it is the current tick.
    /// </summary>
    private int CheckTick => Tick - (_latencyController.Exists() ? _latencyController.LerpTicks : 0);

    private Vector2 Place => new(Transform.Position.X, Transform.Position.Z);

    /// <summary>On the server, sets the properties before the bomb is spawned.</summary>
    public void SetupBombProjectile(BombProjectileProperties properties) => BombProjectileProperties = properties;

    public bool CollideWithPoint(Vector3 point) => Vector3.Distance(Transform.Position, point) <= BombProjectileProperties.ProjectileRadius;

    public bool CollidingWithCollider(Collider otherCollider) =>
        _hitController.Reaches(otherCollider, BombProjectileProperties.ProjectileRadius, BombProjectileProperties.PlayerNetId, CheckTick);

    [ExecutionDependency(typeof(MovementController), typeof(MovementSyncController), typeof(MovementEntityInterpolationController))]
    public void FixedUpdateLoop()
    {
        var bomb = BombProjectileProperties;
        var ticks = Tick - bomb.SpawnTick;
        // Before the spawn tick the formula below would put the bomb behind its origin.
        if (ticks < 0)
            return;

        // Calculated anew from the origin instead of added up, so a missed tick causes no drift.
        // When ticks reaches _ticksToDie, n, the bracket is 1.9 * n - 0.9 * n = n, so the bomb
        // gets as far as at a constant _speed, although it slows from 1.9 to 0.1 times that.
        var distance = _speed * (FirstSpeed * ticks - SpeedLoss / _ticksToDie * 0.5f * ticks * ticks);
        var place = bomb.Origin + bomb.Dir * distance;
        var before = Transform.Position with { Y = 0 };
        Transform.Position = new Vector3(place.X, 0, place.Y);
        // The radius grows from 0 at the spawn tick to its full size, so a bomb thrown close
        // beside a wall does not touch it at once. The cast to float avoids an integer division,
        // which would give 0 until the last step.
        var hasCollided = CheckCollision(before, bomb.ProjectileRadius * Math.Clamp(ticks / (float)GameConstants.AttackTicksForMaxRadius, 0, 1));
        if (hasCollided || ticks >= _ticksToDie || Vector2.Distance(Place, bomb.Origin) >= bomb.MaxDistance)
            End(hasCollided);
    }

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;

    protected override void StartCallback()
    {
        _speed = BombProjectileProperties.Speed / GameConstants.TicksPerSecond;
        // The extra tick lets the bomb pass its range before its time is up: 5 units at 0.25 per
        // tick give 20 + 1 = 21 ticks, enough for 5.25 units. A speed of 0 cannot be divided by,
        // so such a bomb lasts one tick.
        _ticksToDie = _speed > 0 ? (int)MathF.Ceiling(BombProjectileProperties.MaxDistance / _speed) + 1 : 1;
        _latencyController = GameNetworkHelper.GetObjectFromNetIdValue<PlayerLatencyController>(BombProjectileProperties.PlayerNetId);
        _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);
    }

    [ClientCall] private partial void RpcOnServerCollide(Vector2 collision);

    [ClientCall] private partial void RpcOnServerMissed();

    /// <summary>Tests the whole way since the last tick, which is longer than the walls of a house are thick.</summary>
    private bool CheckCollision(Vector3 before, float radius)
    {
        var (bomb, place) = (BombProjectileProperties, Transform.Position);
        if (_hitController.CheckHitColliders(radius, bomb.PlayerNetId, CheckTick, rayCastLayer: 0, reduceHitRadiusOnObstacle: false, place, place == before ? null : before) == 0)
            return false;

        var hit = _hitController.HittingInfo[0];
        _hitPlayer = hit.HitCollider.SceneObject;

        // Back to where it touched the obstacle, which protects players behind it.
        var ahead = bomb.Dir.ToVector3();
        // The hit point is projected onto the direction: if it lies 0.3 ahead, the bomb stops at
        // 0.2. The clamp keeps the bomb between its last place and its new one, even if the hit
        // point lies behind it.
        Transform.Position = before + ahead * Math.Clamp(Vector3.Dot(hit.HitPoint - before, ahead) - DistanceToWall, 0, Vector3.Distance(before, place));
        return true;
    }

    private void End(bool hasCollided)
    {
        Enabled = false;
        if (GameCore.IsClient)
        {
            foreach (var observer in GetComponents<IProjectile>())
                observer.OnClientHitTarget();
        }

        if (!IsServer)
            return;

        var owner = GameNetworkHelper.GetObjectFromNetIdValue(BombProjectileProperties.PlayerNetId);
        // Sent before Unspawn, and after CheckCollision has moved the bomb back, so that clients
        // receive the corrected place.
        if (!hasCollided)
            RpcOnServerMissed();
        else
            RpcOnServerCollide(Place);

        if (hasCollided && owner.Exists())
        {
            foreach (var observer in owner.GetComponents<IProjectile>())
                observer.ServerOnHit(owner, _hitPlayer!, BombProjectileProperties.AttackId);
        }

        Explode(owner);
        Unspawn();
    }

    private void Explode(SceneObject? owner)
    {
        var bomb = BombProjectileProperties;
        BombFireAreaController.TrySpawn(owner, Transform.Position, bomb.Damage, bomb.BombRadius, Tick + GameConstants.InputDelay, isCluster: false);
        // Without an owner no smaller bombs are scattered, but the explosion below still deals its
        // damage.
        if (owner.Exists())
            ClusterBombs.Scatter(owner, AsTimeBomb(), bomb.Dir, bomb.Knockback, nearest: 0.85f, farthest: 1.35f);

        var hits = _hitController.CheckHitColliders(
            bomb.BombRadius, bomb.PlayerNetId, CheckTick, GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false, additionalLayerMask: GameplayHelper.DodgeMask);
        // The rolling test fills the same HittingInfo, so only the counted entries belong to this
        // explosion.
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, hits))
        {
            if (HitDelivery.Dodges(hit))
                continue;

            var data = new HitData(
                bomb.PlayerNetId, bomb.AttackId, bomb.Damage, bomb.Knockback, hit.HitDir, hit.HitPoint, 0, SkillCategory.Bomb, SkillSubCategory.None, bomb.IsCritical, bomb.StatusShootArray);

            // Only the first hit notifies the owner, as an explosion counts as one hit.
            if (HitDelivery.Deliver(hit, data, owner, SkillCategory.Bomb))
                owner = null;
        }
    }

    private TimeBombProperties AsTimeBomb()
    {
        var bomb = BombProjectileProperties;
        // At tick 500 this describes a bomb thrown at 490 that lands now, at the place of the
        // explosion.
        return new TimeBombProperties(
            bomb.PlayerNetId, Tick - FuseTicks, Tick, bomb.BombRadius, bomb.Damage, bomb.Origin, Place, (byte)bomb.Rarity, bomb.AttackId, IsCluster: false, bomb.IsCritical, bomb.StatusShootArray, bomb.VisualEffectWeapons);
    }

    /// <summary>
    /// Takes the place from the server, which may differ from where this client has the bomb. The
    /// height is not sent, so the client's own is used.
    /// </summary>
    private void OnRpcOnServerCollide(Vector2 collision)
    {
        Enabled = false;
        foreach (var observer in GetComponents<IProjectile>())
            observer.OnServerHitTarget(new Vector3(collision.X, Transform.Position.Y, collision.Y), 0);
    }

    private void OnRpcOnServerMissed()
    {
        Enabled = false;
        foreach (var observer in GetComponents<IProjectile>())
            observer.OnServerMissedTarget();
    }
}
