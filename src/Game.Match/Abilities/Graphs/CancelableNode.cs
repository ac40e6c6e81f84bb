namespace Game.Match.Abilities;

/// <summary>A step of several ticks that ends at once when the run is cancelled, and then continues with other steps.</summary>
public abstract partial class CancelableNode : AbilityNodeBase
{
    [Field(Alias = "onCancel")] public AbilityFlowPort OutputPortCancel { get; set; } = AbilityFlowPort.Unwired;

    /// <summary>True when the step ends by itself.</summary>
    protected abstract bool ExitCondition { get; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilityInstance.ShouldCancel())
            OnEnterPostCancelCheck(abilitySystem, abilityInstance);
    }

    public override bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) => ExitCondition || abilityInstance.ShouldCancel();

    public override IReadOnlyList<int> GetNext(IAbilityInstance abilityInstance) =>
        abilityInstance.ShouldCancel() ? OutputPortCancel.Connections : OutputPort.Connections;

    protected abstract void OnEnterPostCancelCheck(AbilitySystem abilitySystem, IAbilityInstance abilityInstance);
}
