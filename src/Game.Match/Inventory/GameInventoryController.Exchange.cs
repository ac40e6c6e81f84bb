using Engine.Network;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <remarks>
/// Who stands on something for which there is no room is offered to exchange a skill for it. The bits of the two masks
/// are slots: those on offer, and those that the player agreed to exchange.
/// </remarks>
public partial class GameInventoryController
{
    private int _inventoryPossibleExchange;
    private int _inventoryForceExchange;

    public bool InventoryPossibleExchange(InventorySlotType slot) => (_inventoryPossibleExchange & BitOf(slot)) != 0;

    public bool InventoryForceExchange(InventorySlotType slot) => (_inventoryForceExchange & BitOf(slot)) != 0;

    /// <summary>The player agrees to exchange what is in a slot.</summary>
    public void ForceInventoryExchange(InventorySlotType slotType)
    {
        _inventoryForceExchange |= BitOf(slotType);
        if (!GameCore.IsServer)
            CmdForceInventoryExchange((short)slotType);
    }

    /// <summary>Whether a skill may come into the inventory; the server offers an exchange where that would help.</summary>
    public bool CheckRaritySlot(SkillProfile skillProfile)
    {
        if (HasFreeSlotOfCategory(skillProfile.Category))
            return true;

        var offered = _inventoryPossibleExchange;
        var isWelcome = false;
        foreach (var slot in GetSlotsWithCategory(skillProfile.Category))
        {
            if (skillProfile.Category != SkillCategory.Consumable && GetSkillInSlot(slot)!.Rarity < skillProfile.Rarity)
            {
                isWelcome = true;
            }
            else if (InventoryForceExchange(slot))
            {
                isWelcome = true;
                offered &= ~BitOf(slot);
            }
            else if (slot is not (InventorySlotType.FirstConsumable or InventorySlotType.SecondConsumable))
            {
                offered |= BitOf(slot);
            }
        }

        if (GameCore.IsServer)
            Offer(offered);

        return isWelcome;
    }

    /// <summary>Ends the offers for a category: the player left, or has exchanged.</summary>
    public void RemovePossibleExchange(SkillCategory category)
    {
        ResetForceExchange();
        var offered = _inventoryPossibleExchange;
        foreach (var slot in GetSlotsWithCategory(category))
            offered &= ~BitOf(slot);

        Offer(offered);
    }

    public void ResetForceExchange()
    {
        _inventoryForceExchange = 0;
        if (IsDedicatedServer && ConnectionReady)
            TargetRpcResetInventoryForceExchange();
    }

    [ServerCall(Channel = 2)] private partial void CmdForceInventoryExchange(short slot);

    [TargetCall(Channel = 2)] private partial void TargetRpcUpdateInventoryPossibleExchange(int possibleExchange);

    [TargetCall(Channel = 2)] private partial void TargetRpcResetInventoryForceExchange();

    private static int BitOf(InventorySlotType slot) => 1 << (int)slot;

    private void Offer(int possibleExchange)
    {
        if (_inventoryPossibleExchange == possibleExchange)
            return;

        _inventoryPossibleExchange = possibleExchange;
        if (ConnectionReady)
            TargetRpcUpdateInventoryPossibleExchange(possibleExchange);
    }

    private void OnCmdForceInventoryExchange(short slot) => _inventoryForceExchange |= 1 << slot;

    private void OnTargetRpcUpdateInventoryPossibleExchange(int possibleExchange) => _inventoryPossibleExchange = possibleExchange;

    private void OnTargetRpcResetInventoryForceExchange() => _inventoryForceExchange = 0;
}
