/*
 * On entry, finds the ProjectileStatusController through the ability system and passes it the
 * parameters read from the port; off the server or without that component, the port is not even
 * read.
 */
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>On the server, takes a status from the player's hits.</summary>
public sealed partial class RemoveProjectileStatusNode : SingleExecutionAbilityNode
{
    [Field(Alias = "status")] public InputDataPort<ProjectileStatusParameters> StatusParameters { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.IsServer && abilitySystem.GetComponent<ProjectileStatusController>() is { } hits)
            hits.RemoveStatus(abilityInstance.GetData(StatusParameters));
    }
}
