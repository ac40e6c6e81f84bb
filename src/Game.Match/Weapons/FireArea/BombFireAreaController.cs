/*
 * Runs a patch of burning ground from its creation to its removal. Spawn sets the synced
 * properties and start tick before handing the object over, and StartCallback then sizes the
 * collider and fills the burn values. From StartTick through EndTick, FixedUpdateLoop burns
 * exposed players inside; afterwards the server puts them out and removes the area with a delay.
 * Statuses are changed only on the server, while clients handle just those targets that carry an
 * ItemRedZoneImmunityController. The _inside buffer is overwritten by each search, so its result
 * must be used before the next one.
 */
using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Weapons;

/// <summary>An area of burning ground that sets opponents of its owner on fire.</summary>
[Spawned, Reusable]
public partial class BombFireAreaController : GameNetworkBehaviour, IGameFixedUpdateObserver, ICollisionCheckerInterface, IPlayerOwner
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial PhysicsWorld Physics { get; }

    /// <summary>
    /// The length of the search buffer, and so the most colliders handled in one tick.
    /// </summary>
    private const int MostVictims = 20;
    private const float SecondsToFade = 2;

    /// <summary>The layers of obstacles that stop the flames.</summary>
    [Field] public LayerMask CollisionMask { get; private set; }

    /// <summary>The name of the renderer's template.</summary>
    [Field] public string RendererTemplate { get; private set; } = "";

    [Field] private StatusBehaviour _fireDamageBehaviour = null!;

    private readonly CollisionData[] _inside = new CollisionData[MostVictims];
    private readonly Dictionary<string, float> _burn = [];
    private CollisionTriggerController _trigger = null!;
    /// <summary>
    /// Set once StartCallback has applied the radius, which can be before StartTick. Until then
    /// both collision checks answer false.
    /// </summary>
    private bool _hasStarted;
    private bool _isOver;

    [Sync] public partial BombFireAreaProperties Properties { get; private set; }

    /// <summary>The tick at which the ground starts to burn.</summary>
    [Sync] public partial int StartTick { get; private set; }

    /// <summary>
    /// The loop still burns in this tick: a start at 100 and a duration of 50 burn from 100 through
    /// 150.
    /// </summary>
    public int EndTick => StartTick + Properties.AreaDurationTicks;

    /// <summary>On the server, creates a fire where a bomb explodes, if the thrower has an item for it.</summary>
    public static void TrySpawn(SceneObject? thrower, Vector3 place, int damage, float radius, int explosionTick, bool isCluster)
    {
        if (!thrower.Exists() || thrower.GetComponent<IBombFireArea>() is not { } item)
            return;

        var properties = new BombFireAreaProperties(
            radius, item.GetDamage(damage), thrower.GetComponent<NetworkIdentity>()!.NetId, item.GetAreaDurationTicks(isCluster), item.DamageDurationTicks, item.DamageDelayTicks, place, explosionTick);
        Spawn<BombFireAreaController>(properties);
    }

    /// <summary>On the server, creates a fire that starts at the given tick, but not before clients have received it.</summary>
    public static void Spawn<T>(in BombFireAreaProperties properties) where T : BombFireAreaController
    {
        var area = Core.SceneObjectFactory.Instantiate<T>(properties.Position, Quaternion.Identity);
        area.Properties = properties;
        // If the delay is 3 ticks and it is tick 100, a requested start at 102 becomes 106.
        // EndTick counts from this value, so a late start does not shorten the fire.
        area.StartTick = Math.Max(Tick + 2 * GameConstants.InputDelay, properties.StartTick);
        ServerSpawnController.SpawnObject(area.SceneObject);
    }

    public void FixedUpdateLoop()
    {
        if (_isOver || Tick < StartTick)
            return;

        BurnAll();
        if (Tick < EndTick)
            return;

        // Set on clients, too, so that the collision checks turn false everywhere, although the
        // object stays for SecondsToFade.
        _isOver = true;
        if (!IsServer)
            return;

        // Players who are still inside have not left the trigger, so the exit handler has not put
        // them out. The search is repeated because it also yields the count of valid entries.
        foreach (var (_, victim) in _inside.AsSpan(0, FindInside()))
            Extinguish(victim.SceneObject);

        UnspawnAfterDelay(SecondsToFade);
    }

    /// <summary>
    /// Compares squares to save the root. A point exactly on the rim is outside, and height counts
    /// as well: with radius 3, the squared distance must be below 9.
    /// </summary>
    public bool CollideWithPoint(Vector3 point) =>
        _hasStarted && !_isOver && Vector3.DistanceSquared(point, Transform.Position) < Properties.Radius * Properties.Radius;

    public bool CollidingWithCollider(Collider otherCollider) => _hasStarted && !_isOver && _trigger.IsColliding(otherCollider);

    public uint GetOwnerId() => Properties.PlayerAttackerId;

    /// <summary>Ignored: a fire always belongs to the player who created it.</summary>
    public void SetOwnerId(uint ownerID)
    {
    }

    protected override void AwakeCallback() => _trigger = GetComponent<CollisionTriggerController>()!;

    protected override void StartCallback()
    {
        _hasStarted = true;
        GetComponent<SphereCollider>()!.Radius = Properties.Radius;
        _burn[StatusAttributes.Damage] = Properties.Damage;
        _burn[StatusAttributes.DamageTick] = Properties.DamageDelayTicks;
        _burn[StatusAttributes.AttackerId] = Properties.PlayerAttackerId;
        // Only the server applies the burn, so only it has to end it when somebody leaves.
        if (IsServer)
            _trigger.OnCollisionTriggerExit += Extinguish;
    }

    private int FindInside() => _trigger.GetAllInsiderColliderNonAlloc(_inside, GameplayHelper.PlayerDamageMask);

    private void BurnAll()
    {
        foreach (var (_, collider) in _inside.AsSpan(0, FindInside()))
        {
            var blanket = collider.GetComponent<ItemRedZoneImmunityController>();
            // The cheap test comes first, so that clients cast no ray for targets they would skip
            // anyway.
            if ((!IsServer && !blanket.Exists()) || !IsExposed(collider.SceneObject))
                continue;

            if (blanket.Exists())
                blanket.MeetFire();
            // Applied again in each tick that the player is exposed. Extinguish has to pass the
            // same behaviour and NetId to remove it.
            if (IsServer && collider.GetComponent<StatusSystem>() is { } statuses)
                statuses.Apply(_fireDamageBehaviour, Properties.DamageDurationTicks, NetId, _burn, EffectType.MolotovFire);
        }
    }

    private bool IsExposed(SceneObject target)
    {
        // Spares targets without a network identity, the owner, the owner's team and players who
        // are dodging.
        if (target.GetComponent<NetworkIdentity>() is not { } identity
            || identity.NetId == Properties.PlayerAttackerId
            || Core.RefereeHolder.IsSameTeam(identity.NetId, Properties.PlayerAttackerId, strongOnly: false)
            || target.IsDodging)
            return false;

        // The ray ends at the target, so a wall behind it gives no cover. A target exactly at the
        // centre has no direction to test and counts as exposed.
        var way = target.Transform.Position - Transform.Position;
        return way == Vector3.Zero || !Physics.Raycast(Transform.Position, way, way.Length(), CollisionMask);
    }

    /// <summary>Ends the burning of a player who has left. Also called when the match is unloaded, after the server has stopped.</summary>
    private void Extinguish(SceneObject target)
    {
        if (IsServer && target.GetComponent<StatusSystem>() is { } statuses)
            statuses.Remove(_fireDamageBehaviour, NetId);
    }
}
