/*
 * Carries a bomb's synced properties and runs its explosion. SetupTimeBombDamage has to come
 * before the spawn on the server, where the knock-back stays in a plain field that is not synced.
 * FixedUpdateLoop waits for the explosion tick and notifies the observers on server and clients
 * alike; the server alone goes on to Explode, which delivers the hits, and then unspawns the
 * object. Until the explosion, the two collision checks tell whether a point or collider lies
 * within the bomb's reach.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>A thrown bomb that lies at its target and explodes at a certain tick.</summary>
[Spawned]
[Reusable]
public partial class TimeBombInflictDamageController : GameNetworkBehaviour, IGameFixedUpdateObserver, IPlayerOwner, ICollisionCheckerInterface
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    /// <summary>The shares of the knock-back in the middle third and in the outer third of the radius.</summary>
    private const float MiddlePush = 0.66f;
    private const float OuterPush = 0.33f;

    /// <summary>The name of the renderer's template.</summary>
    [Field] public string RendererTemplate { get; private set; } = "";

    private HitController _hitController = null!;
    private int _knockBack;
    private bool _hasExploded;

    /// <summary>Raised on the server when the bomb explodes, before its hits.</summary>
    public event Action? OnExplodeCallback;

    [Sync] public partial TimeBombProperties TimeBombProperties { get; private set; }

    /// <summary>On the server, sets the properties before the bomb is spawned.</summary>
    public void SetupTimeBombDamage(TimeBombProperties properties, int knockBack) => (TimeBombProperties, _knockBack) = (properties, knockBack);

    [ExecutionDependency(typeof(MovementController), typeof(MovementSyncController), typeof(MovementEntityInterpolationController))]
    public void FixedUpdateLoop()
    {
        if (_hasExploded || Tick < TimeBombProperties.ExplosionTick)
            return;

        // Set before the observers run, so that the collision checks already answer false to them.
        // It also stops a client, which returns before Unspawn, from exploding the bomb again on
        // its next tick.
        _hasExploded = true;
        foreach (var observer in GetComponents<ITimeBomb>())
            observer.OnExplode();

        if (!IsServer)
            return;

        OnExplodeCallback?.Invoke();
        Explode();
        Unspawn();
    }

    public bool CollideWithPoint(Vector3 point)
    {
        var way = point - Transform.Position;
        // An obstacle between bomb and point shields the point. A point exactly at the bomb counts
        // as reached without a ray, since a zero vector has no direction.
        return !_hasExploded && way.Length() <= TimeBombProperties.Radius && (way == Vector3.Zero || !Physics.Raycast(Transform.Position, way, way.Length(), GameplayHelper.ObstacleMask));
    }

    public bool CollidingWithCollider(Collider otherCollider) =>
        !_hasExploded && _hitController.Reaches(otherCollider, TimeBombProperties.Radius, TimeBombProperties.PlayerNetId, Tick, GameplayHelper.ObstacleMask);

    public uint GetOwnerId() => TimeBombProperties.PlayerNetId;

    /// <summary>Ignored: a bomb always belongs to the player who threw it.</summary>
    public void SetOwnerId(uint ownerID)
    {
    }

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;

    protected override void StartCallback() => _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);

    private void Explode()
    {
        var bomb = TimeBombProperties;
        var owner = GameNetworkHelper.GetObjectFromNetIdValue(bomb.PlayerNetId);
        // Hits are tested at the tick that the owner saw: with LerpTicks of 4, an explosion at
        // tick 100 checks the positions of tick 96. If the owner is gone, the current tick is
        // used.
        var lerp = owner.Exists() && owner.GetComponent<PlayerLatencyController>() is { } latency ? latency.LerpTicks : 0;
        var hits = _hitController.CheckHitColliders(
            bomb.Radius, bomb.PlayerNetId, Tick - lerp, GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false, additionalLayerMask: GameplayHelper.DodgeMask);
        // Only the first entries, as many as the check returned, belong to this explosion.
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, hits))
        {
            if (HitDelivery.Dodges(hit))
                continue;

            // A bomb outlives its owner: the hit is still delivered below, only the owner's
            // observers are skipped.
            if (owner.Exists())
                TellOwner(owner, hit.HitCollider.SceneObject);

            HitDelivery.Deliver(hit, Describe(hit), owner, SkillCategory.Bomb);
        }
    }

    private void TellOwner(SceneObject owner, SceneObject target)
    {
        foreach (var observer in owner.GetComponents<IProjectile>())
            observer.ServerOnHit(owner, target, TimeBombProperties.AttackId);
    }

    private HitData Describe(HitInfo hit)
    {
        var bomb = TimeBombProperties;
        var distance = Vector3.Distance(Transform.Position, hit.HitPoint);
        // With a radius of 6 and a knock-back of 10, a hit closer than 2 gets 10, one from 2 to
        // below 4 gets 6.6, and one from 4 outwards gets 3.3. The damage does not fall with
        // distance.
        var push = distance < bomb.Radius / 3 ? 1 : distance < bomb.Radius * 2 / 3 ? MiddlePush : OuterPush;
        return new HitData(
            bomb.PlayerNetId, -1, bomb.Damage, push * _knockBack, hit.HitDir, hit.HitPoint, 0, SkillCategory.Bomb, SkillSubCategory.None, bomb.IsCritical, bomb.StatusShootArray);
    }
}
