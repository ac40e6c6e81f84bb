/*
 * Watches the orca's biome and, on the server, turns a change from water to land into a breach.
 * OnBiomeChange checks the conditions, starts the cooldown, applies the speed status and lets
 * Splash deal damage and knockback. RpcBreach then leads to OnRpcBreach, which only shows the
 * effect.
 */
using Engine.Network;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;
using Game.Match.Status;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Passive of the orca: when it leaves the water, a wave hurts and pushes back enemies nearby, and the orca is faster for a while.</summary>
public sealed partial class BreachController : GameNetworkBehaviour, IBiomeObserver
{
    private const string Passive = "Breach";

    [Field] private StatusBehaviour _speedUp = null!;
    [Field] private int _speedTier = 6;

    /// <summary>Seconds for which the orca is faster.</summary>
    [Field] private float _duration = 3;

    /// <summary>Seconds from one wave to the next.</summary>
    [Field] private float _cooldown = 8;

    [Field] private float _radius = 3.4f;
    [Field] private int _damage = 160;
    [Field] private float _knockBack = 14;

    private HitController _hits = null!;
    private HealthController _health = null!;
    private PlayerLatencyController? _latency;
    private Dictionary<string, float>? _speed;
    private int _nextTick;

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome)
    {
        // Moving from one kind of water to another does not count, and leaving the water during
        // the cooldown is not made up for later. If the cooldown is 240 ticks, a wave at tick 100
        // blocks others through tick 339.
        if (!IsServer || Tick < _nextTick || !oldBiome.IsWater() || newBiome.IsWater() || _health.IsDead())
            return;

        _nextTick = Tick + ToTicksFromSeconds(_cooldown);
        // The attributes are built at the first breach and reused, so a later change of _speedTier
        // would have no effect.
        GetComponent<StatusSystem>()!.Apply(_speedUp, ToTicksFromSeconds(_duration), NetId, _speed ??= StatusAttributes.Of(_speedTier), EffectType.MiniPrimalSpeed);
        Splash();
        RpcBreach();
        GetComponent<PlayerController>()!.ServerNotifyStartCooldownBar(_cooldown);
    }

    protected override void AwakeCallback()
    {
        _hits = GetComponent<HitController>()!;
        _health = GetComponent<HealthController>()!;
        _latency = GetComponent<PlayerLatencyController>();
    }

    [ClientCall] private partial void RpcBreach();

    private void Splash()
    {
        _hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        // Checks hits as of an earlier tick to allow for the player's latency: at Tick 500 with
        // LerpTicks 6, it asks for tick 494. Without a latency controller, the current tick is
        // used.
        var count = _hits.CheckHitColliders(_radius, NetId, Tick - (_latency.Exists() ? _latency.LerpTicks : 0), GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false);
        foreach (var hit in _hits.HittingInfo.AsSpan(0, count))
        {
            // The check can also return the orca itself, which must not be hurt by its own wave.
            if (hit.HitCollider.SceneObject != SceneObject)
                HitDelivery.Deliver(hit.HitCollider.SceneObject, new HitData(
                    NetId, -1, _damage, _knockBack, hit.HitDir, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.AbilitySystemPassive, IsCritical: false, StatusShootArray: null));
        }
    }

    private void OnRpcBreach()
    {
        // Started and stopped in the same call, so the passive is a single burst that nothing has
        // to end later.
        var shown = new SpecialProperties(Passive);
        SceneObject.StartPassive(shown);
        SceneObject.StopPassive(shown);
    }
}
