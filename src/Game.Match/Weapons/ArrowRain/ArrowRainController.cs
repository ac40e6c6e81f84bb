/*
 * Runs a rain of arrows from its landing until its duration is over. FixedUpdateLoop waits for
 * LandingTick, then notifies the ITimeBomb components once, on server and clients alike. From then
 * on only the server calls Rain, which finds the colliders in the radius, uses _targets to decide
 * who is due and passes them to Hit. Setup has to run before the spawn, as all timing comes from
 * Properties.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>A rain of arrows on a place, which repeatedly damages players who stay there.</summary>
[Spawned]
[Reusable]
public sealed partial class ArrowRainController : GameNetworkBehaviour, IGameFixedUpdateObserver, ICollisionCheckerInterface
{
    /// <summary>The targets in the rain, with the tick at which each entered and the tick of the next hit.</summary>
    private readonly Dictionary<Collider, (int SeenTick, int HitTick)> _targets = [];

    private HitController _hitController = null!;
    private bool _hasLanded;

    [Sync] public partial ArrowRainProperties Properties { get; private set; }

    private int LandingTick => Properties.SpawnTick + Properties.LandingDelayInTicks;

    /// <summary>On the server, sets the properties before the rain is spawned.</summary>
    public void Setup(ArrowRainProperties properties) => Properties = properties;

    public void FixedUpdateLoop()
    {
        if (Tick < LandingTick)
            return;

        if (!_hasLanded)
        {
            _hasLanded = true;
            foreach (var observer in GetComponents<ITimeBomb>())
                observer.OnExplode();
        }

        if (!IsServer)
            return;

        Rain();
        // Checked after Rain, so the last tick still hits. Landing at tick 125 with a duration of
        // 100, the rain last hits at 225.
        if (Tick >= LandingTick + Properties.DurationInTicks)
            Unspawn();
    }

    public bool CollideWithPoint(Vector3 point) => _hasLanded && Vector3.Distance(Transform.Position, point) < Properties.Radius;

    public bool CollidingWithCollider(Collider otherCollider) => _hitController.Reaches(otherCollider, Properties.Radius, Properties.PlayerNetId, Tick);

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;

    protected override void StartCallback() => _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);

    private void Rain()
    {
        var hits = _hitController.CheckHitColliders(Properties.Radius, Properties.PlayerNetId, Tick, rayCastLayer: 0, reduceHitRadiusOnObstacle: false);
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, hits))
        {
            // Dead or dodging targets are skipped without updating their entry, so after a dodge
            // they count as newly entered.
            if (hit.HitCollider.GetComponent<HealthController>() is not { } health || health.IsDead()
                || hit.HitCollider.SceneObject.IsDodging)
                continue;

            // A target not seen in the previous tick is new and is hit one tick later. Entering at
            // 200, it is hit at 201 and, with an interval of 25, again at 226. If it is last seen
            // at 209 and returns at 211, its next hit is at 212.
            var isNew = !_targets.TryGetValue(hit.HitCollider, out var target) || target.SeenTick < Tick - 1;
            var next = isNew ? Tick + 1 : target.HitTick;
            if (Tick >= next)
            {
                // The minimum of one tick means that an interval of 0 hits on every tick.
                next = Tick + Math.Max((int)Properties.DamageIntervalInTicks, 1);
                Hit(hit);
            }

            // Stored even without a hit, as SeenTick must advance each tick or the target would
            // count as new again.
            _targets[hit.HitCollider] = (Tick, next);
        }
    }

    private void Hit(HitInfo hit)
    {
        var rain = Properties;
        var data = new HitData(
            rain.PlayerNetId, rain.AttackId, rain.Damage, rain.Knockback, rain.Direction, rain.Origin, 0, rain.Category, SkillSubCategory.BowArrowRain, rain.IsCritical, rain.StatusShootArray);
        HitDelivery.Deliver(hit, data, GameNetworkHelper.GetObjectFromNetIdValue(rain.PlayerNetId), rain.Category);
    }
}
