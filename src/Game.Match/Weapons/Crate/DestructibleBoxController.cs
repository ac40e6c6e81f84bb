using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Platform.Geometry;

namespace Game.Match.Weapons;

/// <summary>A box that gives cover until it is shot to pieces.</summary>
[Spawned]
public sealed partial class DestructibleBoxController : GameNetworkBehaviour, IHealth, IPlayerOwner, IPullable
{
    /// <summary>For so long its pieces lie about.</summary>
    private const float SecondsBroken = 1;

    [Sync] private partial Vector3 ForwardDir { get; set; }

    /// <summary>Who put it there; 0 for nobody.</summary>
    [Sync] public partial uint OwnerNetworkId { get; private set; }

    public bool IsDestroy => GetComponent<HealthController>() is { } health && health.IsDead();

    /// <summary>On the server, says where it faces and whose it is before it is spawned.</summary>
    public void Setup(Vector3 forwardDir, SceneObject? ownerPlayer)
    {
        ForwardDir = forwardDir;
        if (ownerPlayer.Exists())
            OwnerNetworkId = ownerPlayer.GetComponent<NetworkIdentity>()!.NetId;
    }

    /// <summary>Shots of its owner's team break it, too: whose it is matters only to those who collect it.</summary>
    public uint GetOwnerId() => 0;

    public void SetOwnerId(uint ownerID) => OwnerNetworkId = ownerID;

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
        if (GetComponent<Collider>() is { } collider)
            collider.Enabled = false;
        if (IsServer)
            UnspawnAfterDelay(SecondsBroken);
    }

    protected override void StartCallback()
    {
        if (ForwardDir != Vector3.Zero)
            Transform.Rotation = Rotation.Yaw(Rotation.YawOf(ForwardDir));
    }

    [ClientCall] private partial void RpcWarp(Vector3 position);

    private void OnRpcWarp(Vector3 position)
    {
        if (!IsServer)
            Transform.Position = position;
    }
}
