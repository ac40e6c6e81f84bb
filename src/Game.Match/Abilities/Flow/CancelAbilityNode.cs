/*
 * Marks the run as cancelled on entry and, for graphs with server notification, sends the
 * resulting state from the server to clients.
 */
using Game.Match.Inventory;

namespace Game.Match.Abilities;

/// <summary>Cancels the ability from within.</summary>
public sealed partial class CancelAbilityNode : SingleExecutionAbilityNode
{
    public override void OnEnter(AbilitySystem abilitySystem, IAbilityInstance abilityInstance)
    {
        // Must come first: ShouldCancel() below reads this flag.
        abilityInstance.CancelAbility();
        if (!abilitySystem.IsServer || !abilityInstance.ShouldNotifyCancelOnServer())
            return;

        abilitySystem.FinishAbility(abilityInstance.GetGraphId(), abilityInstance.GameInput?.SlotType ?? InventorySlotType.None);
        // Sends false for a graph that is not cancelable, which clears the clients' flag.
        abilitySystem.RpcCancelOnClient(abilityInstance.GetGraphId(), abilityInstance.ShouldCancel(), abilityInstance.WasCancelledByInput());
    }
}
