/*
 * On entry, asks the player's StatusSystem to remove the configured status, with the player's own
 * NetId as its source. Nothing happens off the server, without a status or status system, or when
 * the condition is false.
 */
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, removes a status that players gave themselves.</summary>
public sealed partial class RemoveStatusBehaviourNode : SingleExecutionAbilityNode
{
    [Field(Alias = "when")] public InputDataPort<bool> ExternalCondition { get; set; } = new(true);

    [Field(Alias = "status")] public StatusBehaviour? StatusBehaviour { get; set; }

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && StatusBehaviour.Exists() && abilityInstance.GetData(ExternalCondition) && abilitySystem.StatusSystem.Exists())
            abilitySystem.StatusSystem.Remove(StatusBehaviour, abilitySystem.NetId);
    }
}
