namespace Game.Match.Abilities;

/// <summary>A step of an ability.</summary>
/// <remarks>Each run has its own nodes, so that a node may keep what it needs from one tick to the next.</remarks>
public abstract partial class AbilityNodeBase : GraphNode
{
    /// <summary>The steps after this one.</summary>
    [Field(Alias = "next")] public AbilityFlowPort OutputPort { get; set; } = AbilityFlowPort.Unwired;

    /// <summary>The step is always over in the tick in which it began.</summary>
    protected internal virtual bool IsInstant => false;

    /// <summary>Leads to steps that begin while this one goes on.</summary>
    protected internal virtual AbilityFlowPort? Fork => null;

    /// <summary>The run has come to this step.</summary>
    public virtual void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }

    /// <summary>Runs once a tick while the step lasts, for the first time in the tick in which a step before it ended.</summary>
    public virtual void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
    }

    /// <summary>Asked after each tick whether the step is over.</summary>
    public abstract bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance);

    public virtual void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }

    /// <summary>An error has ended the run: the step gives back what it holds.</summary>
    public virtual void OnBreak(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }

    /// <summary>The steps to enter now that this one is over, in their order.</summary>
    public virtual IReadOnlyList<int> GetNext(IAbilityInstance abilityInstance) => OutputPort.Connections;
}
