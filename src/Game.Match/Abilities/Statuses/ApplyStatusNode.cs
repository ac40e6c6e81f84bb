using System.Collections.ObjectModel;
using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, gives the player a status.</summary>
public partial class ApplyStatusNode : SingleExecutionAbilityNode
{
    [Field(Alias = "status")] public StatusBehaviour Behaviour { get; set; } = null!;

    [Field] public bool Endless { get; set; }

    /// <summary>Effect shown on the target as long as it has the status.</summary>
    [Field(Alias = "effect")] public EffectType EffectOnCharacter { get; set; }

    /// <summary>Attributes of the status, fixed or read from the graph.</summary>
    [Field(Alias = "attributes")] public Dictionary<string, InputDataPort<float>> Variables { get; set; } = [];

    [Field(Alias = "when")] public InputDataPort<bool> ExternalCondition { get; set; } = new(true);

    /// <summary>Further attributes of the status. <see cref="Variables"/> override them.</summary>
    [Field] public InputDataPort<IReadOnlyDictionary<string, float>> Parameters { get; set; } = new();

    /// <summary>Duration in seconds; below 0 for a status without end.</summary>
    [Field] public InputDataPort<float> Duration { get; set; } = new();

    [Field(Alias = "instance")] public OutputDataPort<IStatusBehaviourInstance> StatusInstance { get; set; } = OutputDataPort<IStatusBehaviourInstance>.Unwired;

    /// <summary>True if the target has the status now, no matter which player gave it.</summary>
    [Field] public OutputDataPort<bool> IsActive { get; set; } = OutputDataPort<bool>.Unwired;

    /// <summary>Value of the property that the status changes, before the status was applied.</summary>
    [Field] public OutputDataPort<float> PreviousValue { get; set; } = OutputDataPort<float>.Unwired;

    /// <summary>Value of the property that the status changes, after the status was applied.</summary>
    [Field] public OutputDataPort<float> Value { get; set; } = OutputDataPort<float>.Unwired;

    /// <summary>Duration in ticks, the same for all targets; null for a status without end.</summary>
    protected int? DurationInTicks { get; private set; }

    /// <summary>Attributes passed to the status. The status keeps the dictionary, so each use creates a new one.</summary>
    [Kept] protected Dictionary<string, float> Attributes { get; private set; } = [];

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (!abilitySystem.IsServer || !abilityInstance.GetData(ExternalCondition))
            return;

        var seconds = abilityInstance.GetData(Duration);
        DurationInTicks = Endless || seconds < 0 ? null : GraphTime.ToTicks(seconds);
        Attributes = CollectAttributes(abilityInstance);
        Apply(abilitySystem, abilityInstance);
    }

    protected virtual void Apply(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.StatusSystem.Exists())
            ApplyAndTell(abilitySystem.StatusSystem, abilityInstance);
    }

    protected void ApplyAndTell(StatusSystem target, IAbilityInstance abilityInstance)
    {
        abilityInstance.SetData(PreviousValue, target.GetValueOf(Behaviour));
        abilityInstance.SetData(StatusInstance, ApplyTo(target, abilityInstance));
        abilityInstance.SetData(IsActive, target.HasBehaviourActive(Behaviour.BehaviourKey));
        abilityInstance.SetData(Value, target.GetValueOf(Behaviour));
    }

    protected IStatusBehaviourInstance? ApplyTo(StatusSystem target, IAbilityInstance abilityInstance) =>
        target.Add(Behaviour, DurationInTicks, abilityInstance.AbilitySystemObject.NetId, Attributes, EffectOnCharacter);

    private Dictionary<string, float> CollectAttributes(IAbilityInstance abilityInstance)
    {
        var attributes = new Dictionary<string, float>(abilityInstance.GetData(Parameters) ?? ReadOnlyDictionary<string, float>.Empty);
        foreach (var (name, port) in Variables)
            attributes[name] = abilityInstance.GetData(port);

        return attributes;
    }
}
