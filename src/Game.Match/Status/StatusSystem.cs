using Engine.Network;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>The buffs and debuffs of a player, and the numbers that they change.</summary>
/// <remarks>
/// The server applies, counts and ends them. Clients hear of effects, stacks and values as they change; who joins a
/// running match catches up from the synchronised state.
/// </remarks>
[Reusable]
public sealed partial class StatusSystem : GameNetworkBehaviour, IGameFixedUpdateObserver, IHit, IBiomeObserver
{
    [Dependency] private static partial StatusReports Reports { get; }

    [Field] private StatusSystemConfig _config = null!;

    private readonly StatusDebugger _debugger;
    private readonly StatusEffects _effects;
    private bool _isSynced;
    private bool _isOutOfSight;
    private bool _hasMissed;

    public StatusSystem()
    {
        _debugger = new StatusDebugger(this);
        _effects = new StatusEffects(this);
        Values = new StatusValues(this, _debugger);
        Applications = new StatusApplications(this, _effects, _debugger);
    }

    /// <summary>What shows now, for clients that were not there when it began.</summary>
    [Sync] internal partial StatusSyncData StatusSyncData { get; set; }

    public PlayerController? Controller { get; set; }

    internal StatusSystemConfig Config => _config;

    internal StatusApplications Applications { get; }

    internal StatusValues Values { get; }

    internal bool IsOnWater { get; private set; }

    /// <inheritdoc cref="StatusDebugger.IsOn"/>
    internal bool IsDebugging => _debugger.IsOn;

    public bool HasBehaviourActive(int behaviourKey) => Applications.ActiveOf(behaviourKey).Count > 0;

    public bool HasBehaviourActiveBySource(int behaviourKey, uint sourceId)
    {
        var active = Applications.ActiveOf(behaviourKey);
        for (var i = 0; i < active.Count; i++)
        {
            if (active[i].SourceId == sourceId)
                return true;
        }

        return false;
    }

    /// <summary>On the server, gives the player a status; none when something keeps it out.</summary>
    /// <param name="behaviour">The status.</param>
    /// <param name="duration">In ticks; none lasts for good.</param>
    /// <param name="source">The network id of whoever applies it.</param>
    /// <param name="attributes">The status's numbers, named as in <see cref="StatusAttributes"/>.</param>
    /// <param name="effectType">Shown on the player while it lasts.</param>
    public IStatusBehaviourInstance? Add(
        StatusBehaviour behaviour, int? duration, uint? source, IReadOnlyDictionary<string, float>? attributes, EffectType effectType)
    {
        if (!ServerOnly() || Applications.Add(new StatusApplication(behaviour, duration, source, attributes, effectType)) is not { } instance)
            return null;

        instance.IsHeld = true;
        return instance;
    }

    /// <summary>Does the same for whoever lets the status run its course: he gets nothing in hand, so that it costs no memory.</summary>
    public void Apply(StatusBehaviour behaviour, int? duration, uint? source, IReadOnlyDictionary<string, float>? attributes, EffectType effectType)
    {
        if (ServerOnly())
            Applications.Add(new StatusApplication(behaviour, duration, source, attributes, effectType));
    }

    /// <summary>On the server, ends all applications of a status.</summary>
    public void Remove(StatusBehaviour behaviour)
    {
        if (ServerOnly())
            Applications.Remove(behaviour);
    }

    /// <summary>On the server, ends what one source applied; not for statuses that do not tell their sources apart.</summary>
    public void Remove(StatusBehaviour behaviour, uint source)
    {
        if (ServerOnly())
            Applications.Remove(behaviour, source);
    }

    /// <summary>The player's current value.</summary>
    public float GetValue(StatusValue statusValue) => Values.Get(statusValue);

    public void SetValue(StatusValue statusValue, float newValue, bool raiseOnChange) => Values.Set(statusValue, newValue, raiseOnChange);

    public void SumValue(StatusValue statusValue, float valueToSum, bool raiseOnChange) => Values.Sum(statusValue, valueToSum, raiseOnChange);

    public void SubtractValue(StatusValue statusValue, float valueToSubtract, bool raiseOnChange) => Values.Sum(statusValue, -valueToSubtract, raiseOnChange);

    /// <inheritdoc cref="StatusEffects.Start"/>
    public void TriggerStartEffect(EffectType effect) => _effects.Start(effect);

    /// <inheritdoc cref="StatusEffects.Stop"/>
    public void TriggerStopEffect(EffectType effect) => _effects.Stop(effect);

    /// <inheritdoc cref="StatusEffects.CountStacks"/>
    public void TriggerOnStackChange(StackType type, int stacks) => _effects.CountStacks(type, stacks);

    public void OnReceiveHit(HitData hit)
    {
        if (!IsServer || hit.StatusShootArray is not { } shots)
            return;

        foreach (var shot in shots)
        {
            if (shot.ShootStatusBehaviour.Exists())
                Apply(shot.ShootStatusBehaviour, shot.Duration, shot.SourceId, shot.Parameters, shot.EffectTypeOnPlayer);
        }
    }

    public void OnBiomeChange(BiomeType oldBiome, BiomeType newBiome) => IsOnWater = newBiome == BiomeType.Water;

    public void FixedUpdateLoop()
    {
        Applications.Update(_config.StatusExecutionOrder);
        if (!IsServer)
        {
            CatchUp();
            return;
        }

        Values.SendChanges();
        if (_isOutOfSight || !_hasMissed)
            return;

        _hasMissed = false;
        _effects.CatchUp(StatusSyncData);
    }

    /// <summary>A host is told nothing of players who are out of sight.</summary>
    protected override void OnSetLocalVisibility(bool visible)
    {
        _isOutOfSight = !visible;
        if (visible)
            return;

        _hasMissed = true;
        _effects.Hide();
    }

    [ClientCall] public partial void RpcStartClientAnimation(EffectType effect);

    [ClientCall] public partial void RpcRepeatClientAnimation(EffectType effect);

    [ClientCall] public partial void RpcStopClientAnimation(EffectType effect);

    [ClientCall] public partial void RpcOnStackChange(StackType type, int stacks);

    [ClientCall(Channel = 2)] public partial void RpcOnStatusValueChanged(StatusValuesSyncData data);

    [ClientCall] public partial void RpcLogOnClient(string message);

    [ClientCall] public partial void RpcUpdateDebuggerUI(string info);

    /// <summary>Puts a line into the messages to all clients, for whoever looks into them.</summary>
    internal void LogDebug(string message) => RpcLogOnClient(message);

    protected override void AwakeCallback()
    {
        Controller = GetComponent<PlayerController>();
        Applications.Setup();
        Values.Setup(_config.StatusValues);
    }

    private static void OnRpcLogOnClient(string message) => Reports.Log(message);

    private void OnRpcUpdateDebuggerUI(string info) => Reports.Show(this, info);

    private void OnRpcStartClientAnimation(EffectType effect) => _effects.ShowStart(effect);

    private void OnRpcRepeatClientAnimation(EffectType effect) => _effects.ShowAgain(effect);

    private void OnRpcStopClientAnimation(EffectType effect) => _effects.ShowStop(effect);

    private void OnRpcOnStackChange(StackType type, int stacks) => _effects.ShowStacks(type, stacks);

    private void OnRpcOnStatusValueChanged(StatusValuesSyncData data) => Values.Receive(data);

    /// <summary>With the first tick of a running match, shows what began before this client could hear of it.</summary>
    private void CatchUp()
    {
        if (_isSynced || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        _isSynced = true;
        _effects.CatchUp(StatusSyncData);
    }
}
