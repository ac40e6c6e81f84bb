using System.Numerics;
using Engine.Network;
using Engine.Physics;
using Game.Match.Health;
using Game.Match.Instincts;
using Game.Match.Inventory;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Match.Skills;
using Game.Match.Weapons;
using Game.Platform.Geometry;

namespace Game.Match.Animals;

/// <summary>Makes a log return shots at the same speed and for the same distance.</summary>
public sealed partial class CounterController : GameNetworkBehaviour, IPlayerOwner, IHit
{
    [Dependency] private static partial GameCore Core { get; }

    private const float DistanceToLog = 0.25f;

    [Field] private CounterShot _shot = new();

    /// <summary>Minimum seconds between two returned shots.</summary>
    [Field] private float _counterCooldown = 0.1f;

    private int _nextAvailableTick;
    private uint _ownerId;

    /// <summary>Synchronised, so that clients that see the log later also show it.</summary>
    [Sync] public partial bool IsArmed { get; private set; }

    public uint GetOwnerId() => _ownerId;

    public void SetOwnerId(uint ownerID) => _ownerId = ownerID;

    /// <summary>On the server, activates the log's defence.</summary>
    public void Arm() => IsArmed = true;

    public void OnReceiveHit(HitData hit)
    {
        if (!IsArmed || !IsServer || Tick < _nextAvailableTick || !CounterShot.IsShot(hit)
            || Core.RefereeHolder.IsSameTeam(_ownerId != 0 ? _ownerId : NetId, hit.AttackerId, strongOnly: false))
            return;

        _nextAvailableTick = Tick + ToTicksFromSeconds(_counterCooldown);
        var attacker = GameNetworkHelper.GetObjectFromNetIdValue(hit.AttackerId);
        if (attacker.Exists())
            Answer(hit, attacker);
    }

    [ClientCall] private partial void RpcSendEffect();

    private void OnRpcSendEffect()
    {
        foreach (var shown in SceneObject.GetComponentsInChildren<IPrimalRenderer>())
            shown.EffectUpdate();
    }

    private void Answer(HitData hit, SceneObject attacker)
    {
        RpcSendEffect();
        var direction = (attacker.Transform.Position - Transform.Position).ToDirection();
        _shot.Return(_ownerId, GetComponent<Collider>()!.Bounds.ClosestPoint(hit.HitPoint) + DistanceToLog * direction, hit, attacker);
    }
}
