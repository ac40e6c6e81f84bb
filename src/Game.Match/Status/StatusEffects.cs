using Game.Match.Effects;

namespace Game.Match.Status;

/// <summary>The visible effects of a player's statuses.</summary>
[Reusable]
internal sealed partial class StatusEffects(StatusSystem carrier)
{
    /// <summary>On the server, the number of active applications that need each effect.</summary>
    private readonly Dictionary<EffectType, int> _active = [];

    private readonly Dictionary<StackType, int> _stacks = [];

    /// <summary>Arrays that were sent before, by their length, for reuse.</summary>
    [Kept] private readonly Dictionary<int, EffectType[]> _former = [];

    /// <summary>The number of starts of each effect that this client has received. A host keeps this count beside that of its server.</summary>
    private readonly Dictionary<EffectType, int> _shown = [];

    /// <summary>On the server, adds one start of an effect, and shows it.</summary>
    public void Start(EffectType effect)
    {
        CountStart(_active, effect);
        Tell();
        carrier.RpcStartClientAnimation(effect);
    }

    /// <summary>On the server, removes one start of an effect. The effect ends with the last one.</summary>
    public void Stop(EffectType effect)
    {
        CountStop(_active, effect);
        Tell();
        carrier.RpcStopClientAnimation(effect);
    }

    public void Replace(EffectType previous, EffectType next)
    {
        if (previous == next)
            return;

        if (previous != EffectType.None)
            Stop(previous);
        if (next != EffectType.None)
            Start(next);
    }

    /// <summary>On the server, sends the number of stacks of a status.</summary>
    public void CountStacks(StackType type, int stacks)
    {
        _stacks[type] = stacks;
        carrier.StatusSyncData = carrier.StatusSyncData with { ActiveStacks = [.. _stacks.Select(static stack => new StackData(stack.Key, stack.Value))] };
        carrier.RpcOnStackChange(type, stacks);
    }

    public void ShowStart(EffectType effect)
    {
        CountStart(_shown, effect);
        ShowAgain(effect);
    }

    /// <summary>Restarts an active effect, without counting another start.</summary>
    public void ShowAgain(EffectType effect)
    {
        foreach (var receiver in carrier.GetComponents<IEffect>())
            receiver.StartEffect(effect, 0);
    }

    public void ShowAllAgain()
    {
        foreach (var effect in _shown.Keys)
            ShowAgain(effect);
    }

    /// <summary>Removes one start of an effect, and ends it with the last one: a player who leaves one fire may still burn from another.</summary>
    /// <remarks>Ignores effects that began while the client did not see the player.</remarks>
    public void ShowStop(EffectType effect)
    {
        if (!_shown.ContainsKey(effect))
            return;

        CountStop(_shown, effect);
        if (!_shown.ContainsKey(effect))
            End(effect);
    }

    /// <summary>Ends all effects on a player who leaves the sight of a host, which is not notified of their ends.</summary>
    public void Hide()
    {
        foreach (var effect in _shown.Keys)
            End(effect);

        _shown.Clear();
    }

    public void ShowStacks(StackType type, int stacks)
    {
        foreach (var receiver in carrier.GetComponents<IStack>())
            receiver.OnStackChange(type, stacks);
    }

    /// <summary>Shows the effects that began before this client received the player.</summary>
    public void CatchUp(StatusSyncData present)
    {
        var effects = present.ActiveEffects ?? [];
        foreach (var effect in effects)
            _shown.Remove(effect);
        foreach (var effect in effects)
            ShowStart(effect);

        foreach (var stack in present.ActiveStacks ?? [])
            ShowStacks(stack.StackType, stack.Stacks);
    }

    private void End(EffectType effect)
    {
        foreach (var receiver in carrier.GetComponents<IEffect>())
            receiver.StopEffect(effect);
    }

    /// <summary>Sends the active effects. Each is listed once for every start, so that a client that joins later does not end it too early.</summary>
    private void Tell()
    {
        var count = 0;
        foreach (var starts in _active.Values)
            count += starts;

        if (!_former.Remove(count, out var list))
            list = count == 0 ? [] : new EffectType[count];

        count = 0;
        foreach (var (effect, starts) in _active)
        {
            list.AsSpan(count, starts).Fill(effect);
            count += starts;
        }

        if (carrier.StatusSyncData.ActiveEffects is { Length: > 0 } former)
            _former[former.Length] = former;

        carrier.StatusSyncData = carrier.StatusSyncData with { ActiveEffects = list };
    }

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
}
