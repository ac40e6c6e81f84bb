/*
 * On entry, passes the id from the port to the StatusShootProvider, to be removed with no delay.
 * It does not test for the server, and without a provider nothing happens.
 */
using Game.Match.Status;

namespace Game.Match.Abilities;

/// <summary>Takes a status from the player's shots.</summary>
public sealed partial class RemoveStatusShootNode : SingleExecutionAbilityNode
{
    [Field(Alias = "shot")] public InputDataPort<int> StatusShootId { get; set; } = new();

    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        if (abilitySystem.GetComponent<StatusShootProvider>() is { } shots)
            shots.RemoveStatusToShoot(abilityInstance.GetData(StatusShootId), delayInSeconds: 0);
    }
}
