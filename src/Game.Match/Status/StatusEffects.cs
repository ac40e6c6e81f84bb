using Game.Match.Effects;

namespace Game.Match.Status;

/// <summary>What everybody sees of a player's statuses.</summary>
[Reusable]
internal sealed partial class StatusEffects(StatusSystem carrier)
{
    /// <summary>On the server, how many running applications want each effect.</summary>
    private readonly Dictionary<EffectType, int> _active = [];

    private readonly Dictionary<StackType, int> _stacks = [];

    /// <summary>The lists that have been told before, by their length, which serve again.</summary>
    [Kept] private readonly Dictionary<int, EffectType[]> _former = [];

    /// <summary>The starts that this client has heard of; a host counts both.</summary>
    private readonly Dictionary<EffectType, int> _shown = [];

    /// <summary>On the server, shows an effect once more.</summary>
    public void Start(EffectType effect)
    {
        CountStart(_active, effect);
        Tell();
        carrier.RpcStartClientAnimation(effect);
    }

    /// <summary>On the server, takes back one start of an effect.</summary>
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

    /// <summary>On the server, tells how often a status has added up.</summary>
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

    /// <summary>Begins once more what goes on and still ends only once.</summary>
    public void ShowAgain(EffectType effect)
    {
        foreach (var receiver in carrier.GetComponents<IEffect>())
            receiver.StartEffect(effect, 0);
    }

    /// <summary>Ends an effect once nothing wants it any more: who walks out of one fire may still burn from another.</summary>
    /// <remarks>A client may hear of the end of what began while the player was out of its sight.</remarks>
    public void ShowStop(EffectType effect)
    {
        if (!_shown.ContainsKey(effect))
            return;

        CountStop(_shown, effect);
        if (!_shown.ContainsKey(effect))
            End(effect);
    }

    /// <summary>Ends whatever shows on a player who leaves a host's sight: nobody will tell the host when it is over.</summary>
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

    /// <summary>Shows what began before this client could hear of it.</summary>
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

    /// <summary>Lists each effect as often as it was started, or who comes later would see its end too early.</summary>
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
