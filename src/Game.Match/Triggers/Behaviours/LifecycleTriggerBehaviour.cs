using Game.Match.Simulation;

namespace Game.Match.Triggers;

/// <summary>Triggers skills at the start of the player's object and in every tick.</summary>
public sealed partial class LifecycleTriggerBehaviour : TriggerBehaviour<LifecycleStep>, IGameFixedUpdateObserver
{
    public void FixedUpdateLoop() => CheckTrigger(LifecycleStep.FixedTick);

    protected override void AwakeCallback()
    {
        base.AwakeCallback();
        CheckTrigger(LifecycleStep.Wake);
    }

    protected override void StartCallback() => CheckTrigger(LifecycleStep.Start);
}
