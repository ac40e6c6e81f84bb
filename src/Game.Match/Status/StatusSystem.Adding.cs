/*
 * Applies a status to the player on the server. Add first refuses unlisted or prevented statuses,
 * then ends those that the new one cancels, and finds or creates the status's stack in
 * _statusStack, which is keyed by BehaviourKey. An empty stack goes straight to Append; otherwise
 * Meet lets the stack strategy choose between refusing, overwriting and appending. The class of
 * stack that CreateStack picks must fit the strategy, because Meet and Append test for it.
 */
using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Network;

namespace Game.Match.Status;

public sealed partial class StatusSystem
{
    /// <summary>On the server, gives the player a status; none when something keeps it out.</summary>
    /// <param name="behaviour">The status.</param>
    /// <param name="duration">In ticks; none lasts for good.</param>
    /// <param name="source">The network id of whoever applies it.</param>
    /// <param name="attributes">The status's numbers, named as in <see cref="StatusAttributes"/>.</param>
    /// <param name="effectType">Shown on the player while it lasts.</param>
    public IStatusBehaviourInstance? Add(
        StatusBehaviour behaviour, int? duration, uint? source, IReadOnlyDictionary<string, float>? attributes, EffectType effectType)
    {
        if (!ServerOnly())
            return null;

        // Statuses that the config does not list have the key -1 and would all share one entry in
        // _statusStack.
        if (behaviour.BehaviourKey < 0)
        {
            Log.Error($"StatusBehaviour '{behaviour.Name}' is not registered in the StatusSystemConfig.");
            return null;
        }

        if (IsDebugging)
            LogDebug($"StatusSystem ({Name} Id:{NetId}) <Add> '{behaviour.Name}' => Source: {source} | Duration in Ticks: {duration}");

        // Must come before the cancelling below, or a status that is refused would still end
        // others.
        if (IsPrevented(behaviour, source))
            return null;

        RemoveCancelledBy(behaviour);
        var application = new Application(behaviour, duration, source, attributes, effectType);
        if (!_statusStack.TryGetValue(behaviour.BehaviourKey, out var stack))
            _statusStack.Add(behaviour.BehaviourKey, stack = CreateStack(behaviour));

        // Null only comes from Meet, for KeepCurrent. Overwrite and Append return an instance in
        // every case.
        var instance = stack.ActiveBehaviours.Count == 0 ? Append(application, stack) : Meet(application, stack);
        // StatusExpiry ends a status when the origin differs from the one stored here, so a
        // revival that came before this call does not end the new application. An overwritten or
        // kept instance is brought up to date too.
        if (instance != null)
            instance.LastChangeHealthOrigin = LastChangeHealthOrigin;

        return instance;
    }

    private static BehaviourStack CreateStack(StatusBehaviour behaviour)
    {
        switch (behaviour.StackStrategy)
        {
            case BehaviourStackStrategy.Overwrite or BehaviourStackStrategy.KeepCurrent or BehaviourStackStrategy.AlwaysStack:
                return new BehaviourStack();
            case BehaviourStackStrategy.OverwriteSameSource:
                return new BehaviourStackBySource();
            case BehaviourStackStrategy.ParallelMax when behaviour is StatusBehaviour.IParallelMaxPriority priorities:
                return new BehaviourStackParallelMax(priorities);
            // After the error the status still works, but on a plain stack: Append then applies
            // each application beside the others, and none competes.
            case BehaviourStackStrategy.ParallelMax:
                Log.Error("Trying to use BehaviourUpdateStrategy.ParallelMax without IParallelMaxPriority interface implementation.");
                return new BehaviourStack();
            default:
                throw new InvalidOperationException($"'{behaviour.Name}' has no stack strategy {behaviour.StackStrategy}.");
        }
    }

    private static HealthController? HealthOf(uint source) => GameNetworkHelper.GetObjectFromNetIdValue<HealthController>(source);

    private bool IsPrevented(StatusBehaviour behaviour, uint? source)
    {
        foreach (var preventing in behaviour.PreventsApply)
        {
            // Having a stack is enough to prevent. ShouldPreventApply can only lift the ban when
            // there is a source and the controller exists; an application without a source is
            // refused outright.
            if (!_statusStack.ContainsKey(preventing.BehaviourKey)
                || (source is { } sourceId && Controller.Exists() && !preventing.ShouldPreventApply(sourceId, NetId)))
                continue;

            if (IsDebugging)
                LogDebug($"StatusSystem ({Name} Id:{NetId}) <{preventing.Name}> Do not Apply '{behaviour.Name}'");

            return true;
        }

        return false;
    }

    private void RemoveCancelledBy(StatusBehaviour behaviour)
    {
        // The list is found by the new status's key and holds the statuses that it ends; null
        // means that it ends none.
        if (_config.GetCancelableList(behaviour.BehaviourKey) is not { } cancelled)
            return;

        foreach (var other in cancelled)
            Remove(other);
    }

    /// <summary>The player has the status already.</summary>
    private BehaviourInstance? Meet(in Application application, BehaviourStack stack)
    {
        switch (application.Behaviour.StackStrategy)
        {
            case BehaviourStackStrategy.KeepCurrent:
                return null;
            case BehaviourStackStrategy.Overwrite:
                return Overwrite(application, stack.ActiveBehaviours[0]);
            // If source 7 applies the status again, its own instance is overwritten; source 9 gets
            // a second instance beside it.
            case BehaviourStackStrategy.OverwriteSameSource when stack is BehaviourStackBySource bySource:
                return bySource.Find(application.Source) is { } own ? Overwrite(application, own) : Append(application, stack);
            default:
                return Append(application, stack);
        }
    }

    /// <summary>
    /// Reuses the instance and its data. OnApply does not run again, so only OnOverwrite can carry
    /// new attributes into the data. The duration is replaced, not added: with 30 ticks left, a new
    /// application of 100 leaves 100, and null makes it endless.
    /// </summary>
    private BehaviourInstance Overwrite(in Application application, BehaviourInstance instance)
    {
        var behaviour = application.Behaviour;
        if (!behaviour.OnOverwrite(instance.Data, application.Attributes))
        {
            // Shown once more, but still ended only once.
            if (instance.Effect != EffectType.None)
                RpcStartClientAnimation(instance.Effect);

            return instance;
        }

        // Read before the effect is replaced, because ReplaceEffect needs both the old and the new
        // one.
        var previous = instance.Effect;
        instance.Duration = application.Duration;
        instance.Effect = application.Effect;
        instance.SourceId = application.Source;
        // Without a source the old controller stays, but StatusExpiry ignores it while SourceId is
        // null.
        if (application.Source is { } source && behaviour.RemoveOnSourceDeath)
            instance.SourceHealthController = HealthOf(source);

        ReplaceEffect(previous, instance.Effect);
        return instance;
    }

    private BehaviourInstance Append(in Application application, BehaviourStack stack)
    {
        var (behaviour, duration, source, attributes, effect) = application;
        // Taken before the instance joins the stack, since the count is no longer zero afterwards.
        var isFirst = stack.ActiveBehaviours.Count == 0;
        // On other stacks, later applications carry no source, so the death of a source does not
        // end them. StatusExpiry checks SourceId before the controller, which is why a null
        // controller does no harm there.
        var isSigned = isFirst || stack is BehaviourStackBySource;
        var instance = new BehaviourInstance
        {
            Duration = duration,
            Effect = effect,
            SourceId = isSigned ? source : null,
            SourceHealthController = isSigned && behaviour.RemoveOnSourceDeath && source is { } sourceId ? HealthOf(sourceId) : null,
            Data = isFirst ? behaviour.CreateStatusData(this, attributes, effect, source, duration) : behaviour.CreateStatusData(this, attributes, effect),
        };

        // In a parallel stack, OnApply and the effect wait until the instance wins. A weaker one
        // still joins the stack below.
        if (stack is BehaviourStackParallelMax parallel)
            Compete(behaviour, parallel, instance);
        else
        {
            behaviour.OnApply(instance.Data);
            ReplaceEffect(EffectType.None, effect);
        }

        // Goes through the stack's own Add, as Meet later looks the instance up by source with
        // Find.
        if (stack is BehaviourStackBySource bySource)
            bySource.Add(instance);
        else
            stack.ActiveBehaviours.Add(instance);

        // Comes after the instance is added, so that the active count includes it.
        RefreshDebugger(behaviour);
        return instance;
    }

    /// <summary>Puts an application in force when it is the strongest.</summary>
    private void Compete(StatusBehaviour behaviour, BehaviourStackParallelMax stack, BehaviourInstance instance)
    {
        if (!stack.Outranks(instance.Data))
            return;

        var previous = EffectType.None;
        // The displaced instance only loses its force: OnRemove undoes it, but it is not taken out
        // of the stack here. It must run before the stronger one's OnApply, so that the two are
        // not in force together.
        if (stack.ActiveInstance is { } displaced)
        {
            previous = displaced.Effect;
            behaviour.OnRemove(displaced.Data);
        }

        stack.ActiveInstance = instance;
        behaviour.OnApply(instance.Data);
        ReplaceEffect(previous, instance.Effect);
    }

    /// <summary>
    /// Append deconstructs this by position, so a change of order here must be repeated there.
    /// </summary>
    private readonly record struct Application(
        StatusBehaviour Behaviour, int? Duration, uint? Source, IReadOnlyDictionary<string, float>? Attributes, EffectType Effect);
}
