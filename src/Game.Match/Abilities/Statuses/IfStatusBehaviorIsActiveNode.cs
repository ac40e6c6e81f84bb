/*
 * Looks up the status by its key in the player's own StatusSystem, no matter who gave it; without
 * such a system the answer is false.
 */
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Asks whether the player has a status.</summary>
public sealed partial class IfStatusBehaviorIsActiveNode : IfTestNode
{
    [Field(Alias = "status")] public StatusBehaviour StatusBehaviour { get; set; } = null!;

    protected override bool IfTest() =>
        AbilityInstance.AbilitySystemObject.StatusSystem is var statuses && statuses.Exists() && statuses.HasBehaviourActive(StatusBehaviour.BehaviourKey);
}
