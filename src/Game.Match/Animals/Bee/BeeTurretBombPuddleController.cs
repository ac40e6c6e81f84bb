using Engine.Network;
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>A honey bomb from the bee's turret. It does damage where it lands, and leaves a puddle that slows players.</summary>
[Spawned]
[Reusable]
public sealed partial class BeeTurretBombPuddleController : GameNetworkBehaviour, IGameFixedUpdateObserver
{
    [Field] private BeeTurretParameters _parameters = null!;

    private AreaSkillController _area = null!;
    private bool _hasLanded;
    private bool _isDry;

    [Sync] public partial BeeTurretShot Shot { get; private set; }

    /// <summary>Tick in which the bomb lands.</summary>
    public int LandingTick => Shot.SpawnTick + _parameters.HoneyBombTravelTicks;

    public BeeTurretParameters Parameters => _parameters;

    /// <summary>On the server, sets the shot before the object is spawned.</summary>
    public void Setup(BeeTurretShot shot) => Shot = shot;

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        if (!Shot.HasBee)
            Dry(isDeadOrKnockOut: true);

        if (_isDry || _hasLanded || Tick < LandingTick)
            return;

        _hasLanded = true;
        Splash();
        _area.StartAreaSkill(
            new SpecialProperties(null, Radius: _parameters.HoneyPuddleRadius, PlayerNetId: Shot.BeeNetId, Duration: _parameters.HoneyPuddleDurationInSec, Position: Shot.Target),
            delayCheckInTicks: 0,
            mask: -1);
    }

    protected override void AwakeCallback()
    {
        _area = GetComponent<AreaSkillController>()!;
        _area.OnApplySkill += Hold;
        _area.OnExitAreaSkill += LetGo;
        _area.OnStopAreaSkill += Dry;
    }

    protected override void StartServerCallback() => _area.InitAuraSkillController();

    private void Splash()
    {
        var hits = GetComponent<HitController>()!;
        hits.SetCollisionMask(GameplayHelper.PlayerDamageMask | GameplayHelper.ObstacleHitMask);
        var count = hits.CheckHitColliders(
            _parameters.HoneyPuddleRadius, Shot.BeeNetId, Tick, GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false, Shot.Target);
        foreach (var hit in hits.HittingInfo.AsSpan(0, count))
        {
            HitDelivery.Deliver(hit.HitCollider.SceneObject, new HitData(
                Shot.TurretNetId, -1, _parameters.HoneyBombDamage, 0, hit.HitDir, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.BeeTurretBomb, false, []));
        }
    }

    private void Hold(Collider collider)
    {
        if (collider.GetComponent<StatusSystem>() is not { } statuses)
            return;

        var slow = new Dictionary<string, float> { [StatusAttributes.Value] = _parameters.HoneyPuddleSlowTier };
        _area.CollidersAffectedByArea[collider] = new StuckPlayer
        {
            PlayerController = collider.GetComponent<PlayerController>(),
            Slow = statuses.Add(_parameters.HoneyPuddleSlowStatusBehaviour, null, NetId, slow, EffectType.SlowStatus),
        };
    }

    /// <summary>A player who leaves the honey stays slow for a moment.</summary>
    private void LetGo(Collider collider)
    {
        if (_area.CollidersAffectedByArea.TryGetValue(collider, out var affected) && affected is StuckPlayer { Slow: { } slow })
            slow.SetTicksDuration(ToTicks(_parameters.SlowDurationInMilliseconds));
    }

    private void Dry(bool isDeadOrKnockOut)
    {
        if (_isDry)
            return;

        _isDry = true;
        foreach (var collider in _area.CollidersAffectedByArea.Keys)
            LetGo(collider);

        _area.CollidersAffectedByArea.Clear();
        Unspawn();
    }

    private sealed class StuckPlayer : AffectedPlayer
    {
        public IStatusBehaviourInstance? Slow { get; init; }
    }
}
