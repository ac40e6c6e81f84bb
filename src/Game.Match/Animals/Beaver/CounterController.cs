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
public sealed partial class CounterController : GameNetworkBehaviour, IHit
{
    [Dependency] private static partial GameCore Core { get; }

    private const float DistanceToLog = 0.25f;

    [Field] private CounterShot _shot = new();

    /// <summary>Minimum seconds between two returned shots.</summary>
    [Field] private float _counterCooldown = 0.1f;

    private LogBarrierController _log = null!;
    private int _nextAvailableTick;

    /// <summary>Synchronised, so that clients that see the log later also show it.</summary>
    [Sync] public partial bool IsArmed { get; private set; }

    /// <summary>On the server, activates the log's defence.</summary>
    public void Arm() => IsArmed = true;

    public void OnReceiveHit(HitData hit)
    {
        if (!IsArmed || !IsServer || Tick < _nextAvailableTick || !CounterShot.IsShot(hit)
            || Core.RefereeHolder.IsSameTeam(_log.GetOwnerId(), hit.AttackerId, strongOnly: false))
            return;

        _nextAvailableTick = Tick + ToTicksFromSeconds(_counterCooldown);
        var attacker = GameNetworkHelper.GetObjectFromNetIdValue(hit.AttackerId);
        if (attacker.Exists())
            Answer(hit, attacker);
    }

    protected override void AwakeCallback() => _log = GetComponent<LogBarrierController>()!;

    [ClientCall] private partial void RpcSendEffect();

    private void OnRpcSendEffect()
    {
        foreach (var shown in SceneObject.GetComponentsInChildren<IPrimalRenderer>())
            shown.EffectUpdate();

        // The beaver may have left this client's sight and come back since it dropped the log.
        if (GameNetworkHelper.GetObjectFromNetIdValue<PlayerSoundController>(_log.GetOwnerId()) is IPrimalRenderer beaver)
            beaver.EffectUpdate();
    }

    private void Answer(HitData hit, SceneObject attacker)
    {
        RpcSendEffect();
        var direction = (attacker.Transform.Position - Transform.Position).ToDirection();
        _shot.Return(_log.GetOwnerId(), GetComponent<Collider>()!.Bounds.ClosestPoint(hit.HitPoint) + DistanceToLog * direction, hit, attacker);
    }
}
