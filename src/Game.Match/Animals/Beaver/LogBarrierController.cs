using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Weapons;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>A log that a beaver has dropped. It is a barrier that the beaver's team can raise to a wall.</summary>
[Spawned]
[Reusable]
public sealed partial class LogBarrierController : GameNetworkBehaviour, IHealth, IPullable, IPlayerOwner
{
    [Dependency] private static partial GameCore Core { get; }
    [Dependency] private static partial LayerNames LayerNames { get; }

    private const string BarrierLayer = "ObstacleBombPass";
    private const string WallLayer = "Obstacle";

    /// <summary>Seconds for which the broken pieces stay.</summary>
    private const float SecondsBroken = 4;

    [Field] private int _barrierHealth = 900;
    [Field] private int _wallHealth = 1800;

    private HealthController _health = null!;

    [Sync] private partial Vector3 Forward { get; set; }
    [Sync] private partial uint OwnerId { get; set; }
    [Sync] public partial LogBarrierState State { get; private set; }

    /// <summary>Physics layers of logs.</summary>
    public static int LogsMask { get; } = LayerMask.Of(BarrierLayer, WallLayer);

    public bool IsBarrier => State == LogBarrierState.Barrier;

    public bool IsWall => State == LogBarrierState.Wall;

    public int MaxHealth => _health.MaxHealth;

    public bool IsBroken => _health.IsDead();

    /// <summary>On the server, sets the direction and the owner before the log is spawned.</summary>
    public void Setup(Vector3 forward, uint ownerId) => (Forward, OwnerId) = (forward, ownerId);

    /// <summary>True if this player may raise the log to a wall.</summary>
    public bool CanTargetSetAsWall(uint placerId) => IsBarrier && !_health.IsDead() && Core.RefereeHolder.IsSameTeam(placerId, OwnerId, strongOnly: false);

    public void SetAsBarrier() => Take(LogBarrierState.Barrier);

    public void SetAsWall() => Take(LogBarrierState.Wall);

    /// <summary>On the server, breaks the log.</summary>
    public void Break(SceneObject? attacker) =>
        _health.TakeDamage(int.MaxValue, attacker, ChangeHealthOrigin.Unknown, bypassInvincibility: false, isCritical: false);

    public uint GetOwnerId() => OwnerId;

    public void SetOwnerId(uint ownerID) => OwnerId = ownerID;

    public void SyncWarp(Vector3 position)
    {
        if (!ServerOnly())
            return;

        Transform.Position = position with { Y = Transform.Position.Y };
        if (!GameCore.IsClient)
            RpcWarp(Transform.Position);
    }

    void IHealth.OnDied(SceneObject? attacker, ChangeHealthOrigin killerWeapon)
    {
        foreach (var collider in GetComponents<Collider>())
            collider.Enabled = false;

        UnspawnAfterDelay(SecondsBroken);
    }

    protected override void AwakeCallback() => _health = GetComponent<HealthController>()!;

    protected override void StartCallback()
    {
        if (Forward != Vector3.Zero)
            Transform.Rotation = Rotation.Yaw(Rotation.YawOf(Forward));

        if (IsServer)
            SetAsBarrier();
        else
            Stand(State);
    }

    [ClientCall] private partial void RpcWarp(Vector3 position);

    private void OnRpcWarp(Vector3 position) => Transform.Position = position;

    private void Take(LogBarrierState state)
    {
        if (!ServerOnly())
            return;

        State = state;
        _health.ForceSetMaxHealth(state == LogBarrierState.Wall ? _wallHealth : _barrierHealth);
        Stand(state);
    }

    private void Stand(LogBarrierState state) => SceneObject.Layer = LayerNames.Find(state == LogBarrierState.Wall ? WallLayer : BarrierLayer);

    private void OnStateChanging(LogBarrierState state)
    {
        if (state == State)
            return;

        Stand(state);
        foreach (var observer in SceneObject.Each<ILogBarrierObserver>())
            observer.OnChangeForm(state);
    }
}

/// <summary>Component that is notified on clients when a log changes its state.</summary>
public interface ILogBarrierObserver
{
    void OnChangeForm(LogBarrierState state);
}
