/*
 * Holds a run for a number of ticks that is set on entry and counted down by OnTick. WaitNode does
 * this for subclasses that supply the ticks, and takes the early end and the separate port on
 * cancellation from CancelableNode. Two other waits keep their own count, as one ignores
 * cancellation and the other continues by the same port after it. The last node withdraws a
 * cancellation.
 */
using Game.Match.Simulation;

namespace Game.Match.Abilities;

/// <summary>Waits for some time, or until the run is cancelled.</summary>
public abstract partial class WaitNode : CancelableNode
{
    private int _waitTicks;

    /// <summary>
    /// OnTick already runs in the tick of entry, and this check follows it. Counts of 0 and 1
    /// therefore both end the wait in that tick, and 3 ends it two ticks later.
    /// </summary>
    protected sealed override bool ExitCondition => _waitTicks < 1;

    public sealed override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance) => _waitTicks--;

    protected sealed override void OnEnterPostCancelCheck(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _waitTicks = TicksOf(abilityInstance);

    protected abstract int TicksOf(IAbilityInstance abilityInstance);
}

/// <summary>Waits for a fixed time.</summary>
public sealed partial class WaitSecondsNode : WaitNode
{
    [Field] public float Seconds { get; set; }

    protected override int TicksOf(IAbilityInstance abilityInstance) => GraphTime.ToTicks(Seconds);
}

/// <summary>Waits for a time that the graph computes.</summary>
public sealed partial class WaitForSecondsNode : WaitNode
{
    [Field] public InputDataPort<float> Seconds { get; set; } = new();

    /// <summary>
    /// The port is read once, on entry, so a later change of the value does not alter the wait. An
    /// infinite value becomes 0 ticks.
    /// </summary>
    protected override int TicksOf(IAbilityInstance abilityInstance) => GraphTime.ToTicks(abilityInstance.GetData(Seconds));
}

/// <inheritdoc cref="WaitForSecondsNode"/>
public sealed partial class WaitMillisecondsNode : WaitNode
{
    [Field] public InputDataPort<int> Milliseconds { get; set; } = new();

    protected override int TicksOf(IAbilityInstance abilityInstance) => GameCore.ToTicks(abilityInstance.GetData(Milliseconds));
}

/// <summary>Waits for some time, even if the run is cancelled meanwhile.</summary>
public sealed partial class WaitSecondsUncancelableNode : AbilityNodeBase
{
    private int _waitTicks;

    [Field] public InputDataPort<float> Seconds { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _waitTicks = GraphTime.ToTicks(abilityInstance.GetData(Seconds));

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance) => _waitTicks--;

    /// <summary>
    /// ShouldCancel is not asked, so a cancelled run waits to the end and then goes on by the usual
    /// port.
    /// </summary>
    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _waitTicks < 1;
}

/// <summary>Waits until the time is over, a condition is true or the run is cancelled. The same steps follow in each case.</summary>
public sealed partial class WaitSecondsOrCancelNode : AbilityNodeBase
{
    private int _waitTicks;

    [Field] public InputDataPort<float> Seconds { get; set; } = new();

    [Field(Alias = "until")] public InputDataPort<bool> AdditionalConditionToCancelData { get; set; } = new();

    [Field(Alias = "result")] public OutputDataPort<bool> AdditionalConditionResultData { get; set; } = OutputDataPort<bool>.Unwired;

    /// <summary>
    /// A run that is already cancelled gets 0 ticks, but OnTick still runs once and writes the
    /// result.
    /// </summary>
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        _waitTicks = abilityInstance.ShouldCancel() ? 0 : GraphTime.ToTicks(abilityInstance.GetData(Seconds));

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        // Written before the exit check of the same tick, so the following steps can tell how the
        // wait ended: false means that the time ran out or the run was cancelled.
        abilityInstance.SetData(AdditionalConditionResultData, abilityInstance.GetData(AdditionalConditionToCancelData));
        _waitTicks--;
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        _waitTicks < 1 || abilityInstance.ShouldCancel() || abilityInstance.GetData(AdditionalConditionToCancelData);
}

/// <summary>Withdraws the cancellation of the run.</summary>
public sealed partial class StopCancelAbilityNode : SingleExecutionAbilityNode
{
    /// <summary>
    /// Cancelable steps after this one can wait and use their normal port again, since they ask
    /// ShouldCancel on entry and at the end.
    /// </summary>
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => abilityInstance.StopCancelAbility();
}
