/*
 * Ends applications of statuses, either all of one status or those of one source. Each way out
 * passes through End, which stops the effect and calls OnRemove for an instance that is in force.
 * Remove without a source takes the whole stack out of _statusStack, while Drop takes out one
 * instance and leaves the stack in place, even an empty one, until the next tick clears it away.
 */
using Game.Match.Effects;

namespace Game.Match.Status;

public sealed partial class StatusSystem
{
    /// <summary>On the server, ends all applications of a status.</summary>
    public void Remove(StatusBehaviour behaviour)
    {
        // Leaves the dictionary before anything ends, so a Remove of the same status from within
        // OnRemove finds nothing and returns.
        if (!ServerOnly() || !_statusStack.Remove(behaviour.BehaviourKey, out var stack))
            return;

        foreach (var instance in stack.ActiveBehaviours)
            End(behaviour, stack, instance);

        // UpdateStack may still be looping over this same list; emptying it makes those loops
        // stop.
        stack.ActiveBehaviours.Clear();
        RefreshDebugger(behaviour);
    }

    /// <summary>On the server, ends what one source applied; not for statuses that do not tell their sources apart.</summary>
    public void Remove(StatusBehaviour behaviour, uint source)
    {
        if (!ServerOnly() || !_statusStack.TryGetValue(behaviour.BehaviourKey, out var stack))
            return;

        if (IsDebugging)
            LogDebug($"StatusSystem ({Name} Id:{NetId}) <Remove> '{behaviour.Name}' => Source: {source}");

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
                // Only the first instance's source is compared, and a match ends the status as a
                // whole.
                if (stack.ActiveBehaviours is [{ SourceId: { } first }, ..] && first == source)
                    Remove(behaviour);
                break;
        }

        RefreshDebugger(behaviour);
    }

    private void Drop(StatusBehaviour behaviour, BehaviourStack stack, BehaviourInstance instance)
    {
        // End asks the stack whether the instance is in force, so it has to run before the
        // removal.
        End(behaviour, stack, instance);
        stack.Remove(instance);
        if (stack is BehaviourStackParallelMax { ActiveInstance: null } parallel && parallel.FindStrongest() is { } successor)
        {
            // Set before OnApply, so that code reached from there already finds the successor as
            // ActiveInstance.
            parallel.ActiveInstance = successor;
            behaviour.OnApply(successor.Data);
            ReplaceEffect(EffectType.None, successor.Effect);
        }

        RefreshDebugger(behaviour);
    }

    private void End(StatusBehaviour behaviour, BehaviourStack stack, BehaviourInstance instance)
    {
        // What never was in force leaves silently.
        if (!stack.IsInForce(instance))
            return;

        ReplaceEffect(instance.Effect, EffectType.None);
        behaviour.OnRemove(instance.Data);
    }
}
