using Engine.Network;
using Engine.Physics;
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Items;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Match.Specials;
using Game.Platform.Objects;

namespace Game.Match.Animals;

/// <summary>Lets the beaver eat a log in front of it, which heals it.</summary>
public sealed partial class CrateDroppedEatController : GameNetworkBehaviour, IGameFixedUpdateObserver, IGameUpdateObserver
{
    [Dependency] private partial PhysicsWorld Physics { get; }

    private const int NotSet = -1;

    [Field] private EffectType _effectType = EffectType.EatLog;

    /// <summary>Seconds to eat a lying log, and a standing one.</summary>
    [Field] private float _eatLogBarrierTime = 1.5f;
    [Field] private float _eatLogWallTime = 2.5f;

    [Field] private float _detectionDistance = 1;

    /// <summary>Share of the log's health that heals the beaver.</summary>
    [Field] private float _eatLogHealPercent = 0.5f;

    private HealthController? _health;
    private LogBarrierController? _serverLog;
    private LogBarrierState _serverLogState;
    private int _startTick = NotSet;
    private LogBarrierController? _clientLog;
    private float _seconds;

    public void FixedUpdateLoop()
    {
        if (!IsServer)
            return;

        var log = FindLog();
        if (!log.Exists() || (_health.Exists() && _health.IsDead()))
            TryInterruptPickup();
        else if (_startTick == NotSet || !_serverLog.Exists())
            Start(log);
        else if (_serverLog.State != _serverLogState)
            TryInterruptPickup();
        else if (Tick > _startTick + ToTicksFromSeconds(GetEatDuration(log)))
            Eat(_serverLog);
    }

    /// <summary>Shows the progress to the beaver's own player.</summary>
    public void UpdateLoop()
    {
        if (!_clientLog.Exists())
            return;

        _seconds += Runtime.Current.Time.Delta;
        if (_clientLog.GetComponent<IPickupRenderer>() is { } shown)
            shown.OnStartPickup(fullConsumables: false, Math.Clamp(_seconds / GetEatDuration(_clientLog), 0, 1));
    }

    protected override void AwakeCallback() => _health = GetComponent<HealthController>();

    [TargetCall] private partial void TargetStartPickupClient(NetworkConnection connection, uint logNetId);

    [TargetCall] private partial void TargetFinishPickupClient(NetworkConnection connection);

    [ClientCall(LastsUntil = nameof(RpcStopEffect))] private partial void RpcStartEffect(uint logNetId);

    [ClientCall] private partial void RpcStopEffect();

    [ClientCall] private partial void RpcAnimateBite();

    private void OnTargetStartPickupClient(uint logNetId) => (_clientLog, _seconds) = (Find(logNetId), 0);

    private void OnTargetFinishPickupClient()
    {
        if (_clientLog.Exists() && _clientLog.GetComponent<IPickupRenderer>() is { } shown)
            shown.OnStopPickup();

        _clientLog = null;
    }

    private void OnRpcStartEffect(uint logNetId)
    {
        var log = Find(logNetId);
        if (!log.Exists())
            return;

        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StartEffect(_effectType, GetEatDuration(log));
    }

    private void OnRpcStopEffect()
    {
        foreach (var shown in SceneObject.Each<IEffect>())
            shown.StopEffect(_effectType);
    }

    private void OnRpcAnimateBite() => SceneObject.StartPassive(default);

    private static LogBarrierController? Find(uint netId)
    {
        var log = GameNetworkHelper.GetObjectFromNetIdValue(netId);
        return log.Exists() ? log.GetComponent<LogBarrierController>() : null;
    }

    private LogBarrierController? FindLog() =>
        Physics.Raycast(Transform.Position, Transform.Forward, out var hit, _detectionDistance, LogBarrierController.LogsMask)
            ? hit.Collider.GetComponent<LogBarrierController>()
            : null;

    private float GetEatDuration(LogBarrierController log) => log.IsWall ? _eatLogWallTime : _eatLogBarrierTime;

    private void Start(LogBarrierController log)
    {
        (_serverLog, _serverLogState, _startTick) = (log, log.State, Tick);
        if (Connection is { IsReady: true } owner)
            TargetStartPickupClient(owner, log.NetId);

        RpcStartEffect(log.NetId);
    }

    private void TryInterruptPickup()
    {
        if (_startTick == NotSet)
            return;

        (_serverLog, _startTick) = (null, NotSet);
        if (Connection is { IsReady: true } owner)
            TargetFinishPickupClient(owner);

        RpcStopEffect();
    }

    private void Eat(LogBarrierController log)
    {
        TryInterruptPickup();
        if (_health.Exists())
            _health.HealAmount((int)(_eatLogHealPercent * log.MaxHealth), ChangeHealthOrigin.HealEatCratePassive, force: false);

        log.Break(attacker: null);
        RpcAnimateBite();
    }
}
