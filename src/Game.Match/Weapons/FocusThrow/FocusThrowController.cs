using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Weapons;

/// <summary>A spear that lands some time after the throw, and hits players at that place.</summary>
[Spawned]
[Reusable]
public sealed partial class FocusThrowController : GameNetworkBehaviour, IGameFixedUpdateObserver, ICollisionCheckerInterface
{
    /// <summary>Seconds for which the spear remains in the ground. The duration of its flight is added.</summary>
    private const int SecondsInGround = 3;

    private HitController _hitController = null!;
    private SkillCategory _weapon;
    private bool _hit;

    [Sync] public partial FocusThrowProperties Properties { get; private set; }

    /// <summary>On the server, sets the properties before the spear is spawned.</summary>
    /// <param name="weapon">The category: a spear, or a bow that is aimed in the same way.</param>
    public void Setup(FocusThrowProperties properties, SkillCategory weapon) => (Properties, _weapon) = (properties, weapon);

    public void FixedUpdateLoop()
    {
        if (_hit || Tick < Properties.SpawnTick + Properties.DamageDelayTicks)
            return;

        _hit = true;
        foreach (var observer in GetComponents<ITimeBomb>())
            observer.OnExplode();

        if (!IsServer)
            return;

        Hit();
        UnspawnAfterDelay(SecondsInGround + Properties.DamageDelayTicks / GameConstants.TicksPerSecond);
    }

    public bool CollideWithPoint(Vector3 point) => !_hit && Vector3.Distance(Transform.Position, point) < Properties.Radius;

    public bool CollidingWithCollider(Collider otherCollider) => !_hit && _hitController.Reaches(otherCollider, Properties.Radius, Properties.PlayerNetId, Tick);

    /// <summary>The share of its range that the spear has flown.</summary>
    public float CalculateTravelledDistancePercentage()
    {
        var flown = Transform.Position - Properties.Origin;
        return Properties.Range > 0 ? Math.Clamp(new Vector2(flown.X, flown.Z).Length() / Properties.Range, 0, 1) : 0;
    }

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;

    protected override void StartCallback() => _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);

    private void Hit()
    {
        var spear = Properties;
        var owner = GameNetworkHelper.GetObjectFromNetIdValue(spear.PlayerNetId);
        var lerp = owner.Exists() && owner.GetComponent<PlayerLatencyController>() is { } latency ? latency.LerpTicks : 0;
        var hits = _hitController.CheckHitColliders(
            spear.MinRadius, spear.PlayerNetId, Tick - lerp, GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false, additionalLayerMask: GameplayHelper.DodgeMask);
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, hits))
        {
            if (HitDelivery.Dodges(hit))
                continue;

            var data = new HitData(
                spear.PlayerNetId,
                spear.AttackId,
                spear.Damage,
                spear.Knockback,
                hit.HitDir,
                hit.HitPoint,
                CalculateTravelledDistancePercentage(),
                _weapon,
                SkillSubCategory.FocusThrow,
                spear.IsCritical,
                spear.StatusShootArray);
            HitDelivery.Deliver(hit, data, owner, _weapon);
        }
    }
}
