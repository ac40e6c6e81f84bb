using Engine.Network;
using Game.Match.Arena;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Game.Match.Status;

/// <summary>The buffs and debuffs of a player, and the values that they change.</summary>
/// <remarks>
/// The server applies, counts and ends them. Clients receive changes of effects, stacks and values. A client that joins a running match
/// reads the synchronised state.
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

    /// <summary>The visible effects, for clients that receive the player later.</summary>
    [Sync] internal partial StatusSyncData StatusSyncData { get; set; }

    /// <summary>The server's own list of values, so that clients that receive the player later begin with the present ones.</summary>
    [Sync] private partial StatusValuesSyncData PresentValues { get; set; }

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

    /// <summary>On the server, applies a status to the player; null when it was prevented.</summary>
    /// <param name="behaviour">The status.</param>
    /// <param name="duration">Duration in ticks; null for no end.</param>
    /// <param name="source">The network id of the player who applies it.</param>
    /// <param name="attributes">The status's values, by the names in <see cref="StatusAttributes"/>.</param>
    /// <param name="effectType">The effect that is shown on the player while the status lasts.</param>
    public IStatusBehaviourInstance? Add(
        StatusBehaviour behaviour, int? duration, uint? source, IReadOnlyDictionary<string, float>? attributes, EffectType effectType)
    {
        if (!ServerOnly() || Applications.Add(new StatusApplication(behaviour, duration, source, attributes, effectType)) is not { } instance)
            return null;

        instance.IsHeld = true;
        return instance;
    }

    /// <summary>Applies a status without returning the instance, which can then be reused and allocates no memory.</summary>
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

    /// <summary>On the server, ends the application of one source. Only for statuses that distinguish their sources.</summary>
    public void Remove(StatusBehaviour behaviour, uint source)
    {
        if (ServerOnly())
            Applications.Remove(behaviour, source);
    }

    /// <summary>The player's present value.</summary>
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

    /// <summary>On a client, shows the effects that have outlasted a death, such as the sign of an item that is still ready.</summary>
    public void ShowEffectsAgain() => _effects.ShowAllAgain();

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

    /// <summary>Ends the effects of players who leave a host's sight, because the host is not notified of their ends.</summary>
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

    /// <summary>Sends a line to all clients, for debugging.</summary>
    internal void LogDebug(string message) => RpcLogOnClient(message);

    protected override void AwakeCallback()
    {
        Controller = GetComponent<PlayerController>();
        Applications.Setup();
        Values.Setup(_config.StatusValues);
    }

    protected override void StartServerCallback() => PresentValues = Values.Shared;

    protected override void StartClientCallback()
    {
        if (!IsServer)
            Values.Receive(PresentValues);
    }

    private static void OnRpcLogOnClient(string message) => Reports.Log(message);

    private void OnRpcUpdateDebuggerUI(string info) => Reports.Show(this, info);

    private void OnRpcStartClientAnimation(EffectType effect) => _effects.ShowStart(effect);

    private void OnRpcRepeatClientAnimation(EffectType effect) => _effects.ShowAgain(effect);

    private void OnRpcStopClientAnimation(EffectType effect) => _effects.ShowStop(effect);

    private void OnRpcOnStackChange(StackType type, int stacks) => _effects.ShowStacks(type, stacks);

    private void OnRpcOnStatusValueChanged(StatusValuesSyncData data) => Values.Receive(data);

    /// <summary>In the first tick of a running match, shows the effects that began before this client received the player.</summary>
    private void CatchUp()
    {
        if (_isSynced || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        _isSynced = true;
        _effects.CatchUp(StatusSyncData);
    }
}
