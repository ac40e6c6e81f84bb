/*
 * On entry, passes a new duration to the wired status instance, if there is one.
 */
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Says how much longer a status lasts.</summary>
public sealed partial class SetStatusDurationNode : SingleExecutionAbilityNode
{
    [Field(Alias = "instance")] public InputDataPort<IStatusBehaviourInstance> StatusInstance { get; set; } = new();

    [Field(Alias = "ticks")] public InputDataPort<int> DurationInTicks { get; set; } = new();

    [Field] public bool Endless { get; set; }

    /// <summary>
    /// Endless passes null instead of a number, and the ticks port is then not read. The same
    /// happens when the instance is null.
    /// </summary>
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance) =>
        abilityInstance.GetData(StatusInstance)?.SetTicksDuration(Endless ? null : abilityInstance.GetData(DurationInTicks));
}
