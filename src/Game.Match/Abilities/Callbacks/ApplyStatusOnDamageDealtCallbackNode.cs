using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, gives the target a status.</summary>
public sealed partial class ApplyStatusOnDamageDealtCallbackNode : ConditionalTargetExecutionCallbackNode
{
    [Field(Alias = "status")] public StatusBehaviour Behaviour { get; set; } = null!;

    [Field] public bool Endless { get; set; }

    /// <summary>In seconds.</summary>
    [Field(Alias = "duration")] public InputDataPort<float> Time { get; set; } = new();

    /// <summary>Shown on whoever has the status.</summary>
    [Field] public EffectType Effect { get; set; }

    /// <summary>The status's own numbers, fixed or out of the graph.</summary>
    [Field(Alias = "attributes")] public Dictionary<string, InputDataPort<float>> Variables { get; set; } = [];

    [Field(Alias = "instance")] public OutputDataPort<IStatusBehaviourInstance> StatusApplied { get; set; } = OutputDataPort<IStatusBehaviourInstance>.Unwired;

    [Field] public OutputDataPort<bool> WasStatusApplied { get; set; } = OutputDataPort<bool>.Unwired;

    protected override void Execute(IAbilityInstance origin, AffectedTarget target)
    {
        if (!origin.AbilitySystemObject.IsServer || !target.SceneObject.Exists() || target.SceneObject.GetComponent<StatusSystem>() is not { } statuses)
            return;

        int? ticks = Endless ? null : (int)MathF.Ceiling(origin.GetData(Time) * GameConstants.TicksPerSecond);
        var attributes = Variables.ToDictionary(static variable => variable.Key, variable => origin.GetData(variable.Value));
        var applied = statuses.Add(Behaviour, ticks, origin.AbilitySystemObject.NetId, attributes, Effect);
        origin.SetData(StatusApplied, applied);
        origin.SetData(WasStatusApplied, applied != null);
    }
}
