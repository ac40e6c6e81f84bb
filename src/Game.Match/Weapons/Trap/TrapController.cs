using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Animals;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Visibility;

namespace Game.Match.Weapons;

/// <summary>A trap that an opponent triggers by stepping on it. It closes after a delay and bites the nearest opponent.</summary>
[Spawned]
[Reusable]
public sealed partial class TrapController : GameNetworkBehaviour, IGameFixedUpdateObserver, IPlayerOwner, ICollisionCheckerInterface
{
    private const int TicksHeld = 20;
    private const float SecondsClosed = 2;

    /// <summary>Distance in world units from which players receive a triggered trap. Before, only those nearby do.</summary>
    private const int RangeWhenSetOff = 30;

    /// <summary>Distance in world units at which an opponent triggers the trap.</summary>
    [Field] private float _triggerRadius = 0.6f;

    /// <summary>Radius in world units within which the closing trap bites.</summary>
    [Field] public float BiteRadius { get; private set; } = 1.8f;

    private HitController _hitController = null!;
    private uint _ownerId;
    private int _ticksDuration;
    private int _damage;
    private bool _hasBitten;

    /// <summary>The tick at which the trap was laid.</summary>
    [Sync] public partial int LaidTick { get; private set; }

    /// <summary>The tick at which an opponent stepped on the trap; <see cref="int.MaxValue"/> until then.</summary>
    [Sync] public partial int ActivationTick { get; private set; }

    /// <summary>The tick at which the trap bites.</summary>
    [Sync] public partial int TickInflictDamage { get; private set; }

    private bool IsClosed => Tick >= TickInflictDamage;

    /// <summary>The progress from 0 to 1 while the trap closes.</summary>
    public float CooldownInflictDamage =>
        Tick < ActivationTick ? 0 : 1 - (TickInflictDamage - Tick) / (float)(TickInflictDamage - ActivationTick);

    /// <summary>On the server, sets the trap's values before it is spawned.</summary>
    public void Setup(int damage, int ticksDuration, uint ownerId)
    {
        (_damage, _ticksDuration, _ownerId) = (damage, ticksDuration, ownerId);
        LaidTick = Tick;
        ActivationTick = TickInflictDamage = int.MaxValue;
        if (GetComponent<NetworkProximityController>() is not { } proximity || GameCore.TeamManager is not { } teams)
            return;

        foreach (var member in teams.GetTeamObjects(ownerId, strongOnly: true))
        {
            if (member.Exists())
                proximity.AddForcedObserver(member.GetComponent<NetworkIdentity>()!.NetId);
        }
    }

    public void ActivateTrap()
    {
        TickInflictDamage = Tick + _ticksDuration;
        ActivationTick = Tick;
        if (GetComponent<NetworkProximityController>() is { } proximity)
            proximity.ChangeRange(RangeWhenSetOff);
    }

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        if (ActivationTick == int.MaxValue)
        {
            if (FindNearest(_triggerRadius) != null)
                ActivateTrap();
        }
        else if (IsClosed && !_hasBitten)
        {
            _hasBitten = true;
            Bite();
        }
    }

    public bool CollideWithPoint(Vector3 point) => !_hasBitten && Vector3.Distance(Transform.Position, point) <= BiteRadius;

    public bool CollidingWithCollider(Collider otherCollider) => !_hasBitten && _hitController.Reaches(otherCollider, BiteRadius, _ownerId, Tick);

    public uint GetOwnerId() => _ownerId;

    public void SetOwnerId(uint ownerID) => _ownerId = ownerID;

    protected override void AwakeCallback() => _hitController = GetComponent<HitController>()!;

    protected override void StartCallback() => _hitController.SetCollisionMask(GameplayHelper.PlayerDamageMask);

    [ClientCall] private partial void RpcOnActivate(Vector2 position);

    private void Bite()
    {
        var place = Transform.Position;
        if (FindNearest(BiteRadius) is { } hit)
        {
            var victim = hit.HitCollider.SceneObject;
            place = victim.Transform.Position;
            if (victim.GetComponent<HealthController>() is { } health)
                health.TakeDamage(_damage, GameNetworkHelper.GetObjectFromNetIdValue(_ownerId), ChangeHealthOrigin.DamageTrap, bypassInvincibility: false, isCritical: false);
            if (victim.GetComponent<MovementController>() is { } movement)
                movement.LockMovement(LockOrigin.Trap, TicksHeld, Tick);
        }

        RpcOnActivate(new Vector2(place.X, place.Z));
        UnspawnAfterDelay(SecondsClosed);
    }

    private HitInfo? FindNearest(float radius)
    {
        var hits = _hitController.CheckHitColliders(radius, _ownerId, Tick, rayCastLayer: 0, reduceHitRadiusOnObstacle: false);
        HitInfo? nearest = null;
        var shortest = float.PositiveInfinity;
        foreach (var hit in _hitController.HittingInfo.AsSpan(0, hits))
        {
            if (hit.HitCollider.GetComponent<MovementController>() is { IsUnderWater: true })
                continue;

            var distance = Vector3.DistanceSquared(hit.HitCollider.Transform.Position, Transform.Position);
            if (distance < shortest)
                (nearest, shortest) = (hit, distance);
        }

        return nearest;
    }

    private void OnRpcOnActivate(Vector2 position)
    {
        foreach (var observer in GetComponents<ITrap>())
            observer.ActivateTrap(new Vector3(position.X, 0, position.Y));
    }
}
