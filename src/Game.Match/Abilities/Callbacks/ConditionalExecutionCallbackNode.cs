namespace Game.Match.Abilities;

/// <summary>Acts on each target while a condition of the graph is true.</summary>
public abstract partial class ConditionalExecutionCallbackNode : DamageDealtCallbackNode
{
    [Field(Alias = "when")] public InputDataPort<bool> ShouldExecute { get; set; } = new(true);

    public override void OnDamageDealt(IAbilityInstance origin, AffectedTarget target)
    {
        if (origin.GetData(ShouldExecute))
            Execute(origin, target);
    }

    protected abstract void Execute(IAbilityInstance origin, AffectedTarget target);
}
