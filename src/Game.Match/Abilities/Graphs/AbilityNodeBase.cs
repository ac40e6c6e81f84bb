namespace Game.Match.Abilities;

/// <summary>A step of an ability graph.</summary>
/// <remarks>Each run has its own nodes, so that a node can keep state from one tick to the next.</remarks>
public abstract partial class AbilityNodeBase : GraphNode
{
    /// <summary>Steps that follow this one.</summary>
    [Field(Alias = "next")] public AbilityFlowPort OutputPort { get; set; } = AbilityFlowPort.Unwired;

    /// <summary>True if the step always ends in the tick in which it began.</summary>
    protected internal virtual bool IsInstant => false;

    /// <summary>Port to steps that begin while this one still runs.</summary>
    protected internal virtual AbilityFlowPort? Fork => null;

    /// <summary>Called when the run enters this step.</summary>
    public virtual void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }

    /// <summary>Called once a tick while the step runs, first in the tick in which the previous step ended.</summary>
    public virtual void OnTick(AbilitySystem abilitySystem, int tick, IAbilityInstance abilityInstance)
    {
    }

    /// <summary>Called after each tick; returns true when the step is over.</summary>
    public abstract bool ShouldExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance);

    public virtual void OnExit(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }

    /// <summary>Called when an error has ended the run. The step releases its resources here.</summary>
    public virtual void OnBreak(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
    }

    /// <summary>Returns the steps to enter after this one, in order.</summary>
    public virtual IReadOnlyList<int> GetNext(IAbilityInstance abilityInstance) => OutputPort.Connections;
}
