/*
 * Keeps the offers and agreements to exchange held skills the same on server and client. Both are
 * bit sets in _exchange with one bit for each slot. Offers go from the server to the owning
 * client, while an agreement is noted where it is made and, on a client, also sent to the server.
 * A reset clears the agreements on the server and then on the client.
 */
using Engine.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

public partial class GameInventoryController
{
    private readonly ExchangeOffers _exchange;

    public bool InventoryPossibleExchange(InventorySlotType slot) => _exchange.IsOffered(slot);

    public bool InventoryForceExchange(InventorySlotType slot) => _exchange.IsAgreed(slot);

    /// <summary>The player agrees to exchange what is in a slot.</summary>
    public void ForceInventoryExchange(InventorySlotType slotType)
    {
        // Noted at once, so a client sees its own agreement without waiting for the server.
        _exchange.Agree(slotType);
        if (!GameCore.IsServer)
            CmdForceInventoryExchange((short)slotType);
    }

    /// <inheritdoc cref="ExchangeOffers.Check"/>
    public bool CheckRaritySlot(SkillProfile skillProfile) => _exchange.Check(skillProfile);

    /// <summary>Ends the offers for a category: the player left, or has exchanged.</summary>
    public void RemovePossibleExchange(SkillCategory category)
    {
        // Clears the agreements for all slots, not only for those of the category; only the offers
        // are withdrawn by category.
        ResetForceExchange();
        _exchange.Withdraw(category);
    }

    public void ResetForceExchange()
    {
        // A host shares this object with its own player, so only a dedicated server has to send
        // the reset, and only once the connection is ready.
        _exchange.Agreed = 0;
        if (IsDedicatedServer && ConnectionReady)
            TargetRpcResetInventoryForceExchange();
    }

    [TargetCall(Channel = 2)] internal partial void TargetRpcUpdateInventoryPossibleExchange(int possibleExchange);

    [ServerCall(Channel = 2)] private partial void CmdForceInventoryExchange(short slot);

    [TargetCall(Channel = 2)] private partial void TargetRpcResetInventoryForceExchange();

    /// <summary>
    /// Adds one bit and keeps the others: slot number 3 sets 1 &lt;&lt; 3, which is 8, and slot
    /// number 1 after it makes 10.
    /// </summary>
    private void OnCmdForceInventoryExchange(short slot) => _exchange.Agreed |= 1 << slot;

    /// <summary>
    /// Replaces the whole set, so an offer missing from the new value is gone on the client.
    /// </summary>
    private void OnTargetRpcUpdateInventoryPossibleExchange(int possibleExchange) => _exchange.Offered = possibleExchange;

    private void OnTargetRpcResetInventoryForceExchange() => _exchange.Agreed = 0;
}
