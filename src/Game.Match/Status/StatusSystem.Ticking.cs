/*
 * Runs the statuses once per fixed tick, then sends changed values on the server or catches up on
 * a client. Each stack goes through UpdateStack, which first decides for every instance whether it
 * leaves, lets the remaining ones work and only then drops the leavers. ShouldLeave is more than a
 * question: it counts down durations and records the last health origin, so it must run just once
 * per instance and tick.
 */
using Game.Match.Health;

namespace Game.Match.Status;

public sealed partial class StatusSystem
{
    public void FixedUpdateLoop()
    {
        if (_statusStack.Count > 0)
        {
            // Walks the config and not the dictionary, so statuses run in a fixed order and stacks
            // may come or go during the loop. One that was removed earlier in the tick is simply
            // not found.
            foreach (var behaviour in _config.StatusExecutionOrder)
            {
                if (_statusStack.TryGetValue(behaviour.BehaviourKey, out var stack))
                    UpdateStack(behaviour, stack);
            }
        }

        if (IsServer)
            SendChangedValues();
        else
            CatchUp();
    }

    private static void UpdateInstance(StatusBehaviour behaviour, BehaviourInstance instance)
    {
        // The counter holds the ticks since the last run, this one included: it is 1 on the first
        // tick after a reset.
        if (!behaviour.ShouldUpdate(instance.Data, ++instance.UpdateTickCounter))
            return;

        behaviour.FixedUpdateLoop(instance.Data);
        instance.UpdateTickCounter = 0;
    }

    private void UpdateStack(StatusBehaviour behaviour, BehaviourStack stack)
    {
        var instances = stack.ActiveBehaviours;
        if (instances.Count == 0)
        {
            // Drop can leave an empty stack behind; no instance is left to end here, only the
            // entry goes.
            Remove(behaviour);
            return;
        }

        // A status may kill its carrier and so end others, itself included: the list can shrink meanwhile.
        var parallel = stack as BehaviourStackParallelMax;
        var isAnyLeaving = false;
        for (var i = 0; i < instances.Count; i++)
        {
            var instance = instances[i];
            if (ShouldLeave(behaviour, instance))
                instance.IsLeaving = isAnyLeaving = true;
            else if (parallel == null)
                UpdateInstance(behaviour, instance);
        }

        // In a parallel stack only the active instance works, while the others just count down.
        if (parallel?.ActiveInstance is { } active)
            UpdateInstance(behaviour, active);

        // Runs backwards so that a drop does not shift the instances still to be visited. The
        // index is checked again because OnRemove may have shortened the list.
        for (var i = instances.Count - 1; isAnyLeaving && i >= 0; i--)
        {
            if (i < instances.Count && instances[i].IsLeaving)
                Drop(behaviour, stack, instances[i]);
        }
    }

    private bool ShouldLeave(StatusBehaviour behaviour, BehaviourInstance instance) =>
        IsWashedOff(behaviour)
        || HasRunOut(behaviour, instance)
        || HasBeenRevived(behaviour, instance)
        || (behaviour.RemoveOnPlayerDeath && _healthController.Exists() && _healthController.IsDead());

    private bool IsWashedOff(StatusBehaviour behaviour) =>
        behaviour.RemoveOnWater && _isOnWater && behaviour.WaterRemovalLayer.Contains(SceneObject.Layer) && _collider is not { IsTrigger: true };

    /// <summary>Counts a tick; a status without an end outlives its source.</summary>
    private static bool HasRunOut(StatusBehaviour behaviour, BehaviourInstance instance)
    {
        if (instance.Duration is not { } duration)
            return false;

        // With a duration of 3 the instance stays for two ticks (2, 1) and leaves in the third, at
        // 0, without another update.
        instance.Duration = --duration;
        return duration < 1
            || (behaviour.RemoveOnSourceDeath && instance.SourceId != null && (!instance.SourceHealthController.Exists() || instance.SourceHealthController.IsDead()));
    }

    private bool HasBeenRevived(StatusBehaviour behaviour, BehaviourInstance instance)
    {
        // Each instance remembers the origin it saw last, so a revive is judged once per instance
        // and not again in every tick after it.
        var origin = LastChangeHealthOrigin;
        if (instance.LastChangeHealthOrigin == origin)
            return false;

        instance.LastChangeHealthOrigin = origin;
        return (origin == ChangeHealthOrigin.HealRevive && behaviour.RemoveOnAllyRevive)
            || (origin == ChangeHealthOrigin.HealReviveOnDeath && behaviour.RemoveOnSelfRevive);
    }
}
