using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, gives the target a status.</summary>
public sealed partial class ApplyStatusOnDamageDealtCallbackNode : ConditionalTargetExecutionCallbackNode
{
    [Field(Alias = "status")] public StatusBehaviour Behaviour { get; set; } = null!;

    [Field] public bool Endless { get; set; }

    /// <summary>Duration in seconds; below 0 for a status without end.</summary>
    [Field(Alias = "duration")] public InputDataPort<float> Time { get; set; } = new();

    /// <summary>Effect shown on the target as long as it has the status.</summary>
    [Field] public EffectType Effect { get; set; }

    /// <summary>Attributes of the status, fixed or read from the graph.</summary>
    [Field(Alias = "attributes")] public Dictionary<string, InputDataPort<float>> Variables { get; set; } = [];

    [Field(Alias = "instance")] public OutputDataPort<IStatusBehaviourInstance> StatusApplied { get; set; } = OutputDataPort<IStatusBehaviourInstance>.Unwired;

    [Field] public OutputDataPort<bool> WasStatusApplied { get; set; } = OutputDataPort<bool>.Unwired;

    /// <summary>True if the target has the status now, no matter which player gave it.</summary>
    [Field] public OutputDataPort<bool> IsActive { get; set; } = OutputDataPort<bool>.Unwired;

    /// <summary>Present value of the property that the status changes.</summary>
    [Field(Alias = "value")] public OutputDataPort<float> ValuePort { get; set; } = OutputDataPort<float>.Unwired;

    /// <summary>A target with this status is immune.</summary>
    [Field(Alias = "immunity")] public StatusBehaviour? StatusImmunityBehaviour { get; set; }

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        origin.SetData(IsActive, false);
        origin.SetData(ValuePort, 0);
        origin.SetData(StatusApplied, null);
        origin.SetData(WasStatusApplied, false);
        if (!origin.AbilitySystemObject.IsServer || !target.PlayerController.Exists() || target.PlayerController.GetComponent<StatusSystem>() is not { } statuses
            || (target.HealthController.Exists() && target.HealthController.IsDead())
            || (StatusImmunityBehaviour.Exists() && statuses.HasBehaviourActive(StatusImmunityBehaviour.BehaviourKey)))
            return;

        var seconds = origin.GetData(Time);
        int? ticks = Endless || seconds < 0 ? null : GraphTime.ToTicks(seconds);
        var attributes = Variables.ToDictionary(static variable => variable.Key, variable => origin.GetData(variable.Value));
        var applied = statuses.Add(Behaviour, ticks, origin.AbilitySystemObject.NetId, attributes, Effect);
        origin.SetData(StatusApplied, applied);
        origin.SetData(WasStatusApplied, applied != null);
        origin.SetData(IsActive, statuses.HasBehaviourActive(Behaviour.BehaviourKey));
        origin.SetData(ValuePort, statuses.GetValueOf(Behaviour));
    }
}
