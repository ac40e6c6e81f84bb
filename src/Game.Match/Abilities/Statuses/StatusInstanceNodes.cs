using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Changes a status that was applied before. Does nothing if there is none.</summary>
public abstract partial class StatusInstanceNode : SingleExecutionAbilityNode
{
    [Field(Alias = "instance")] public InputDataPort<IStatusBehaviourInstance> StatusInstance { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilityInstance.GetData(StatusInstance) is { } status)
            Change(status, abilityInstance);
    }

    protected abstract void Change(IStatusBehaviourInstance status, IAbilityInstance abilityInstance);
}

/// <summary>On the server, extends a status.</summary>
public sealed partial class AddTickToStatusDurationNode : StatusInstanceNode
{
    [Field(Alias = "ticks")] public InputDataPort<int> DurationInTicks { get; set; } = new();

    protected override void Change(IStatusBehaviourInstance status, IAbilityInstance abilityInstance) => status.AddTicksToDuration(abilityInstance.GetData(DurationInTicks));
}

/// <summary>On the server, sets the remaining duration of a status.</summary>
public sealed partial class SetStatusDurationNode : StatusInstanceNode
{
    [Field(Alias = "ticks")] public InputDataPort<int> DurationInTicks { get; set; } = new();

    [Field] public bool Endless { get; set; }

    protected override void Change(IStatusBehaviourInstance status, IAbilityInstance abilityInstance) =>
        status.SetTicksDuration(Endless ? null : abilityInstance.GetData(DurationInTicks));
}

/// <summary>On the server, removes a status.</summary>
public sealed partial class RemoveStatusInstanceNode : StatusInstanceNode
{
    [Field(Alias = "when")] public InputDataPort<bool> ExternalCondition { get; set; } = new(true);

    protected override void Change(IStatusBehaviourInstance status, IAbilityInstance abilityInstance)
    {
        if (abilityInstance.GetData(ExternalCondition))
            status.Remove();
    }
}

/// <summary>On the server, lets a status expire.</summary>
public sealed partial class RemoveStatusNode : StatusInstanceNode
{
    protected override void Change(IStatusBehaviourInstance status, IAbilityInstance abilityInstance) => status.SetTicksDuration(0);
}
