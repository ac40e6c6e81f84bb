/*
 * Runs the server side of the dash as a time window. OnSpecialUsed stores the skill's data and the
 * end tick, and from then on FixedUpdateLoop collects droppables and strikes colliders around the
 * raccoon on each tick. The window closes when the time is over or when the raccoon is dead or
 * stunned. The set of struck objects lasts for one dash, so a victim is hit once however long it
 * stays in reach.
 */
using System.Numerics;
using Engine.Physics;
using Game.Match.Drops;
using Game.Match.Health;
using Game.Match.Input;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Specials;

namespace Game.Match.Animals;

/// <summary>Special of the raccoon: during its dash it hits enemies in its way and picks up the items there.</summary>
public sealed partial class GetawayController : GameNetworkBehaviour, IGameFixedUpdateObserver, ISpecialServer
{
    private const int MostThings = 16;

    /// <summary>Distance to each side within which enemies and items are reached, in world units.</summary>
    [Field] private float _radius = 1.6f;

    /// <summary>
    /// Reused by each search to avoid an allocation per tick. One search yields at most this many
    /// colliders, and only the first count entries are current.
    /// </summary>
    private readonly Collider[] _things = new Collider[MostThings];
    private readonly HashSet<int> _struck = [];
    private HitController _hits = null!;
    private HealthController _health = null!;
    private MovementController _movement = null!;
    private GameInventoryController _inventory = null!;
    private Collider _body = null!;
    private PlayerLatencyController? _latency;
    /// <summary>
    /// Doubles as the switch of the dash: null means that none is running.
    /// </summary>
    private NetworkData? _data;
    private int _endTick;

    [Dependency] private partial PhysicsWorld Physics { get; }

    public void OnSpecialUsed(SpecialGameInput specialGameInput, SkillProfile skill)
    {
        // Without this, victims of the previous dash could not be hit again.
        _struck.Clear();
        _data = skill.SkillData;
        _endTick = Tick + ToTicksFromSeconds(_data.Get<float>(NetworkDataType.Duration));
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer || _data == null)
            return;

        // The end tick itself still counts: with a start at tick 100 and a duration of 15 ticks,
        // tick 115 still strikes and tick 116 ends the dash.
        if (Tick > _endTick || _health.IsDead() || _movement.IsLockedStunOnTick(Tick))
        {
            _data = null;
            return;
        }

        Grab();
        Strike(_data.Get<short>(NetworkDataType.Damage), _data.Get<byte>(NetworkDataType.Knockback));
    }

    protected override void AwakeCallback()
    {
        _hits = GetComponent<HitController>()!;
        _health = GetComponent<HealthController>()!;
        _movement = GetComponent<MovementController>()!;
        _inventory = GetComponent<GameInventoryController>()!;
        _body = GetComponent<Collider>()!;
        _latency = GetComponent<PlayerLatencyController>();
    }

    private void Strike(int damage, float knockBack)
    {
        _hits.SetCollisionMask(GameplayHelper.PlayerDamageMask);
        // Checks against an earlier tick, by the player's LerpTicks, or against the present one if
        // there is no latency controller.
        var count = _hits.CheckHitColliders(_radius, NetId, Tick - (_latency.Exists() ? _latency.LerpTicks : 0), GameplayHelper.ObstacleMask, reduceHitRadiusOnObstacle: false);
        foreach (var hit in _hits.HittingInfo.AsSpan(0, count))
        {
            var victim = hit.HitCollider.SceneObject;
            // Add returns false for an object already in the set, which skips further hits and
            // also a second collider of the same victim.
            if (victim != SceneObject && _struck.Add(victim.InstanceId))
                HitDelivery.Deliver(victim, new HitData(
                    NetId, -1, damage, knockBack, hit.HitDir, hit.HitPoint, 0, SkillCategory.Special, SkillSubCategory.AbilitySystemSpecial, IsCritical: false, StatusShootArray: null));
        }
    }

    private void Grab()
    {
        var count = Physics.OverlapSphere(Transform.Position, _radius, _things, LayerMask.Of("Droppable"));
        foreach (var thing in _things.AsSpan(0, count))
        {
            if (thing.GetComponent<DroppableController>() is { } droppable)
                droppable.AddInstantlyToInventory(_body, _inventory, out _);
        }
    }
}
