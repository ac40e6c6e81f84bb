using Engine.Network;
using Game.Match.Effects;
using Game.Match.Flow;
using Game.Match.Simulation;

namespace Game.Match.Status;

public sealed partial class StatusSystem
{
    /// <summary>How many running applications want each effect.</summary>
    private readonly Dictionary<EffectType, int> _activeEffects = [];

    private readonly Dictionary<StackType, int> _activeStacks = [];

    /// <summary>The starts that this client has heard of; a host counts both.</summary>
    private readonly Dictionary<EffectType, int> _shownEffects = [];

    private bool _isSynced;

    /// <summary>What shows now, for clients that were not there when it began.</summary>
    [Sync] private partial StatusSyncData StatusSyncData { get; set; }

    /// <summary>On the server, shows an effect once more.</summary>
    public void TriggerStartEffect(EffectType effect)
    {
        CountStart(_activeEffects, effect);
        StatusSyncData = StatusSyncData with { ActiveEffects = [.. _activeEffects.Keys] };
        RpcStartClientAnimation(effect);
    }

    /// <summary>On the server, takes back one start of an effect.</summary>
    public void TriggerStopEffect(EffectType effect)
    {
        CountStop(_activeEffects, effect);
        StatusSyncData = StatusSyncData with { ActiveEffects = [.. _activeEffects.Keys] };
        RpcStopClientAnimation(effect);
    }

    /// <summary>On the server, tells how often a status has added up.</summary>
    public void TriggerOnStackChange(StackType type, int stacks)
    {
        _activeStacks[type] = stacks;
        StatusSyncData = StatusSyncData with { ActiveStacks = [.. _activeStacks.Select(static stack => new StackData(stack.Key, stack.Value))] };
        RpcOnStackChange(type, stacks);
    }

    [ClientCall] public partial void RpcStartClientAnimation(EffectType effect);

    [ClientCall] public partial void RpcStopClientAnimation(EffectType effect);

    [ClientCall] public partial void RpcOnStackChange(StackType type, int stacks);

    private static void CountStart(Dictionary<EffectType, int> effects, EffectType effect) =>
        effects[effect] = Math.Max(effects.GetValueOrDefault(effect), 0) + 1;

    private static void CountStop(Dictionary<EffectType, int> effects, EffectType effect)
    {
        if (!effects.TryGetValue(effect, out var count))
            Log.Error($"Trying to Stop Effect that didn't started -> '{effect}'");
        else if (count > 1)
            effects[effect] = count - 1;
        else
            effects.Remove(effect);
    }

    private void OnRpcStartClientAnimation(EffectType effect) => NotifyStartEffect(effect);

    private void OnRpcStopClientAnimation(EffectType effect)
    {
        CountStop(_shownEffects, effect);
        foreach (var receiver in GetComponents<IEffect>())
            receiver.StopEffect(effect);
    }

    private void OnRpcOnStackChange(StackType type, int stacks) => NotifyStackChange(type, stacks);

    private void ReplaceEffect(EffectType previous, EffectType next)
    {
        if (previous == next)
            return;

        if (previous != EffectType.None)
            TriggerStopEffect(previous);
        if (next != EffectType.None)
            TriggerStartEffect(next);
    }

    private void NotifyStartEffect(EffectType effect)
    {
        CountStart(_shownEffects, effect);
        foreach (var receiver in GetComponents<IEffect>())
            receiver.StartEffect(effect, 0);
    }

    private void NotifyStackChange(StackType type, int stacks)
    {
        foreach (var receiver in GetComponents<IStack>())
            receiver.OnStackChange(type, stacks);
    }

    /// <summary>With the first tick of a running match, shows what began before this client could hear of it.</summary>
    private void CatchUp()
    {
        if (_isSynced || GameCore.MatchReferee is not { State: MatchState.Running })
            return;

        _isSynced = true;
        foreach (var effect in StatusSyncData.ActiveEffects ?? [])
        {
            _shownEffects.Remove(effect);
            NotifyStartEffect(effect);
        }

        foreach (var stack in StatusSyncData.ActiveStacks ?? [])
            NotifyStackChange(stack.StackType, stack.Stacks);
    }
}
