/*
 * Holds the run at this step until one of two graph values is true, then continues by the port
 * that belongs to it. OnTick takes the readings that ShouldExit and GetNext use. Cancellation of
 * the run itself is not checked here, so it does not end the wait.
 */
namespace Game.Match.Abilities;

/// <summary>Waits until a condition of the graph is true.</summary>
public sealed partial class PauseNode : AbilityNodeBase
{
    private bool _continues;
    private bool _cancels;

    [Field(Alias = "until")] public InputDataPort<bool> ContinueConditionData { get; set; } = new();

    /// <summary>If both conditions are true, this one wins.</summary>
    [Field(Alias = "cancelWhen")] public InputDataPort<bool> CancelAbilityConditionData { get; set; } = new();

    [Field(Alias = "onCancel")] public AbilityFlowPort OutputPortCancel { get; set; } = AbilityFlowPort.Unwired;

    public override void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
        // Kept in fields so that the exit and the choice of port rest on the same readings.
        _continues = abilityInstance.GetData(ContinueConditionData);
        _cancels = abilityInstance.GetData(CancelAbilityConditionData);
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => _continues || _cancels;

    public override IReadOnlyList<int> GetNext(IAbilityInstance abilityInstance) => (_cancels ? OutputPortCancel : OutputPort).Connections;
}
