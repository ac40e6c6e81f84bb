/*
 * Keeps one stack of applications for each status, found by the status's key. Add checks what
 * prevents the status, ends what it cancels, and then appends an application or overwrites one,
 * depending on the stack strategy. Update runs the periodic work and drops what has ended.
 * Whenever an application becomes active or inactive, Switch calls the behaviour and changes the
 * shown effect, while instances and stacks that are done go to the reserve.
 */
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Network;

namespace Game.Match.Status;

/// <summary>On the server, the statuses of a player, each with all its applications.</summary>
[Reusable]
internal sealed partial class StatusApplications(StatusSystem carrier, StatusEffects effects, StatusDebugger debugger)
{
    /// <summary>
    /// IsPrevented looks only for the key, so a status goes on blocking others until its stack is
    /// taken out, even when that stack is empty.
    /// </summary>
    private readonly Dictionary<int, BehaviourStack> _stacks = [];
    private readonly StatusExpiry _expiry = new(carrier);

    public StatusReserve Reserve { get; } = new();

    public void Setup() => _expiry.Setup();

    /// <summary>
    /// Returns the live list, not a copy, so it can change while a caller still holds it.
    /// </summary>
    public IReadOnlyList<BehaviourInstance> ActiveOf(int behaviourKey) => _stacks.TryGetValue(behaviourKey, out var stack) ? stack.ActiveBehaviours : [];

    /// <summary>Applies a status; null when it was prevented.</summary>
    public BehaviourInstance? Add(in StatusApplication application)
    {
        var behaviour = application.Behaviour;
        if (behaviour.BehaviourKey < 0)
        {
            Log.Error($"StatusBehaviour '{behaviour.Name}' is not registered in the StatusSystemConfig.");
            return null;
        }

        if (debugger.IsOn)
            debugger.Log($"<Add> '{behaviour.Name}' => Source: {application.Source} | Duration in Ticks: {application.Duration}");

        // This comes before the cancellation, so that a status that is itself blocked does not end
        // others.
        if (IsPrevented(behaviour, application.Source))
            return null;

        RemoveCancelledBy(behaviour);
        // The lookup must follow RemoveCancelledBy, which can take stacks out of the dictionary.
        if (!_stacks.TryGetValue(behaviour.BehaviourKey, out var stack))
            _stacks.Add(behaviour.BehaviourKey, stack = Reserve.FindStack(behaviour.BehaviourKey) ?? CreateStack(behaviour));

        // A stack can be empty here when its last application was dropped and no update has
        // cleared it away yet. Null comes back when the strategy keeps the current application.
        var instance = stack.ActiveBehaviours.Count == 0 ? Append(application, stack) : Meet(application, stack);
        if (instance != null)
            instance.LastChangeHealthOrigin = _expiry.LastChangeHealthOrigin;

        return instance;
    }

    /// <summary>Ends all applications of a status.</summary>
    public void Remove(StatusBehaviour behaviour)
    {
        // The stack is taken out before the loop, so that an OnRemove that leads back into this
        // class finds the status gone and cannot change the list during the enumeration.
        if (!_stacks.Remove(behaviour.BehaviourKey, out var stack))
            return;

        foreach (var instance in stack.ActiveBehaviours)
        {
            // Suppressed applications are not in effect, so calling OnRemove for them would, for
            // example, subtract an amount that is not in the sum.
            if (stack.IsInForce(instance))
                Switch(behaviour, instance, null);

            Reserve.Leave(instance);
        }

        stack.ActiveBehaviours.Clear();
        Reserve.Leave(behaviour.BehaviourKey, stack);
        debugger.Refresh(behaviour);
    }

    /// <summary>Ends the application of one source. Only for statuses that distinguish their sources.</summary>
    public void Remove(StatusBehaviour behaviour, uint source)
    {
        if (!_stacks.TryGetValue(behaviour.BehaviourKey, out var stack))
            return;

        if (debugger.IsOn)
            debugger.Log($"<Remove> '{behaviour.Name}' => Source: {source}");

        switch (behaviour.StackStrategy)
        {
            case BehaviourStackStrategy.AlwaysStack:
                Log.Error("Can't Remove Behaviour using Source for Strategy 'Always Stack'");
                break;
            case BehaviourStackStrategy.ParallelMax:
                Log.Error("Can't Remove Behaviour using Source for Strategy 'ParallelMax'");
                break;
            case BehaviourStackStrategy.OverwriteSameSource when stack is BehaviourStackBySource bySource:
                if (bySource.Find(source) is { } own)
                    Drop(behaviour, stack, own);
                break;
            default:
                // Overwrite and KeepCurrent hold at most one application, so the first decides. An
                // empty stack or an application without a source does not match, and nothing ends.
                if (stack.ActiveBehaviours is [{ SourceId: { } first }, ..] && first == source)
                    Remove(behaviour);
                break;
        }

        debugger.Refresh(behaviour);
    }

    public void Update(IReadOnlyList<StatusBehaviour> inOrder)
    {
        // Runs even for a player without statuses, so it must stay above the early return.
        Reserve.StartTick();
        if (_stacks.Count == 0)
            return;

        // The given order decides which status acts first. Enumerating the dictionary instead
        // would fail if a behaviour applied a new status during its update.
        for (var i = 0; i < inOrder.Count; i++)
        {
            if (_stacks.TryGetValue(inOrder[i].BehaviourKey, out var stack))
                Update(inOrder[i], stack);
        }
    }

    private static BehaviourStack CreateStack(StatusBehaviour behaviour)
    {
        switch (behaviour.StackStrategy)
        {
            case BehaviourStackStrategy.Overwrite or BehaviourStackStrategy.KeepCurrent or BehaviourStackStrategy.AlwaysStack:
                return new BehaviourStack();
            case BehaviourStackStrategy.OverwriteSameSource:
                return new BehaviourStackBySource();
            // The guarded case must come first. A behaviour without priorities falls through to a
            // plain stack, in which every application is active.
            case BehaviourStackStrategy.ParallelMax when behaviour is StatusBehaviour.IParallelMaxPriority priorities:
                return new BehaviourStackParallelMax(priorities);
            case BehaviourStackStrategy.ParallelMax:
                Log.Error("Trying to use BehaviourUpdateStrategy.ParallelMax without IParallelMaxPriority interface implementation.");
                return new BehaviourStack();
            default:
                throw new InvalidOperationException($"'{behaviour.Name}' has no stack strategy {behaviour.StackStrategy}.");
        }
    }

    private static HealthController? HealthOf(uint source) => GameNetworkHelper.GetObjectFromNetIdValue<HealthController>(source);

    private static void Update(StatusBehaviour behaviour, BehaviourInstance instance)
    {
        // The counter rises before the check, so the first update counts as 1. With an interval of
        // 3, the work runs in updates 3, 6 and 9.
        if (!behaviour.ShouldUpdate(instance.Data, ++instance.UpdateTickCounter))
            return;

        behaviour.FixedUpdateLoop(instance.Data);
        instance.UpdateTickCounter = 0;
    }

    private void Update(StatusBehaviour behaviour, BehaviourStack stack)
    {
        var instances = stack.ActiveBehaviours;
        // Drop leaves an emptied stack in place. It is cleared away here, in the next update.
        if (instances.Count == 0)
        {
            Remove(behaviour);
            return;
        }

        // A status may kill its carrier, which ends other statuses and even this one. So the list can shrink during the loop.
        var parallel = stack as BehaviourStackParallelMax;
        var isAnyLeaving = false;
        for (var i = 0; i < instances.Count; i++)
        {
            var instance = instances[i];
            if (_expiry.HasEnded(behaviour, instance))
                instance.IsLeaving = isAnyLeaving = true;
            else if (parallel == null)
                Update(behaviour, instance);
        }

        // In a ParallelMax stack only the active application does periodic work. The loop above
        // has still checked the end of each one, so the time of the suppressed ones runs on.
        if (parallel?.ActiveInstance is { } active)
            Update(behaviour, active);

        // Going backwards keeps the remaining indexes valid after a removal. The test against
        // Count is needed because Drop can set off further removals: if the list shrinks from 4 to
        // 1 at index 3, indexes 2 and 1 are skipped.
        for (var i = instances.Count - 1; isAnyLeaving && i >= 0; i--)
        {
            if (i < instances.Count && instances[i].IsLeaving)
                Drop(behaviour, stack, instances[i]);
        }
    }

    private bool IsPrevented(StatusBehaviour behaviour, uint? source)
    {
        foreach (var preventing in behaviour.PreventsApply)
        {
            // An application without a source is blocked by the mere presence of a preventing
            // status. With a source, that status may let it pass, as immunity to enemy debuffs
            // does for a teammate.
            if (!_stacks.ContainsKey(preventing.BehaviourKey)
                || (source is { } sourceId && carrier.Controller.Exists() && !preventing.ShouldPreventApply(sourceId, carrier.NetId)))
                continue;

            if (debugger.IsOn)
                debugger.Log($"<{preventing.Name}> Do not Apply '{behaviour.Name}'");

            return true;
        }

        return false;
    }

    private void RemoveCancelledBy(StatusBehaviour behaviour)
    {
        if (carrier.Config.GetCancelableList(behaviour.BehaviourKey) is not { } cancelled)
            return;

        foreach (var other in cancelled)
            Remove(other);
    }

    /// <summary>Handles a status that the player already has.</summary>
    private BehaviourInstance? Meet(in StatusApplication application, BehaviourStack stack)
    {
        switch (application.Behaviour.StackStrategy)
        {
            case BehaviourStackStrategy.KeepCurrent:
                return null;
            case BehaviourStackStrategy.Overwrite:
                // Index 0 is the only application, as later ones end up here instead of being
                // appended.
                return Overwrite(application, stack.ActiveBehaviours[0]);
            case BehaviourStackStrategy.OverwriteSameSource when stack is BehaviourStackBySource bySource:
                return bySource.Find(application.Source) is { } own ? Overwrite(application, own) : Append(application, stack);
            default:
                return Append(application, stack);
        }
    }

    private BehaviourInstance Overwrite(in StatusApplication application, BehaviourInstance instance)
    {
        var behaviour = application.Behaviour;
        // On refusal the instance keeps its duration, source and effect. Its effect is merely
        // played again, and the caller gets the existing instance.
        if (!behaviour.OnOverwrite(instance.Data, application.Attributes))
        {
            if (instance.Effect != EffectType.None)
                carrier.RpcRepeatClientAnimation(instance.Effect);

            return instance;
        }

        var previous = instance.Effect;
        // The new duration replaces the rest of the old one instead of adding to it: with 50 ticks
        // left, an application of 30 leaves 30.
        instance.Duration = application.Duration;
        instance.Effect = application.Effect;
        instance.SourceId = application.Source;
        if (application.Source is { } source && behaviour.RemoveOnSourceDeath)
            instance.SourceHealthController = HealthOf(source);

        effects.Replace(previous, instance.Effect);
        return instance;
    }

    private BehaviourInstance Append(in StatusApplication application, BehaviourStack stack)
    {
        var (behaviour, duration, source, attributes, effect) = application;
        var isFirst = stack.ActiveBehaviours.Count == 0;
        // A stack by source needs the source of each application as its key. In other stacks only
        // the first records it, and later ones also create their data without source and duration,
        // so CreateStatusData must accept null for both.
        var isSigned = isFirst || stack is BehaviourStackBySource;
        var instance = Reserve.TakeInstance();
        instance.Duration = duration;
        instance.Effect = effect;
        instance.SourceId = isSigned ? source : null;
        instance.SourceHealthController = isSigned && behaviour.RemoveOnSourceDeath && source is { } sourceId ? HealthOf(sourceId) : null;
        instance.Data = isFirst ? behaviour.CreateStatusData(carrier, attributes, effect, source, duration) : behaviour.CreateStatusData(carrier, attributes, effect);

        // A new ParallelMax application that does not outrank the active one gets no OnApply and
        // shows no effect. If damage 10 is active, 15 takes over, whereas another 10 only joins
        // the list and waits for Promote.
        if (stack is not BehaviourStackParallelMax parallel)
            Switch(behaviour, null, instance);
        else if (parallel.Outranks(instance.Data))
        {
            Switch(behaviour, parallel.ActiveInstance, instance);
            parallel.ActiveInstance = instance;
        }

        // The stack's own Add also fills its dictionary. Adding to the list alone would hide the
        // application from Find.
        if (stack is BehaviourStackBySource bySource)
            bySource.Add(instance);
        else
            stack.ActiveBehaviours.Add(instance);

        debugger.Refresh(behaviour);
        return instance;
    }

    private void Drop(StatusBehaviour behaviour, BehaviourStack stack, BehaviourInstance instance)
    {
        // This must be read before the removal, which clears ActiveInstance and would make the
        // answer false.
        var wasInForce = stack.IsInForce(instance);
        stack.Remove(instance);
        Reserve.Leave(instance);
        // Promote runs after the removal, so it cannot choose the departing instance again. Switch
        // still reads that instance's data and effect, so Reserve.Leave must not reset them at
        // once.
        if (wasInForce)
            Switch(behaviour, instance, (stack as BehaviourStackParallelMax)?.Promote());

        debugger.Refresh(behaviour);
    }

    /// <summary>Deactivates one application and activates another. An effect that both have goes on without a break.</summary>
    private void Switch(StatusBehaviour behaviour, BehaviourInstance? from, BehaviourInstance? to)
    {
        // The old application stops before the new one starts. In the reverse order, OnRemove
        // could undo what OnApply has just set, such as the infrared flag.
        if (from != null)
            behaviour.OnRemove(from.Data);
        if (to != null)
            behaviour.OnApply(to.Data);

        effects.Replace(from?.Effect ?? EffectType.None, to?.Effect ?? EffectType.None);
    }
}

/// <summary>The parameters of <see cref="StatusSystem.Add"/>.</summary>
internal readonly record struct StatusApplication(
    StatusBehaviour Behaviour, int? Duration, uint? Source, IReadOnlyDictionary<string, float>? Attributes, EffectType Effect);
