using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>The skills that a player could exchange for what it stands on, for which there is no room, and those that it agreed to.</summary>
[Reusable]
internal sealed partial class ExchangeOffers(GameInventoryController inventory)
{
    /// <summary>Whoever stands on something is asked in every tick.</summary>
    private const int TicksToHold = 10;

    private int _checkedAt;

    /// <summary>The slots on offer, one bit each.</summary>
    public int Offered { get; set; }

    /// <summary>The slots that the player agreed to exchange, one bit each.</summary>
    public int Agreed { get; set; }

    public bool IsOffered(InventorySlotType slot) => (Offered & BitOf(slot)) != 0;

    public bool IsAgreed(InventorySlotType slot) => (Agreed & BitOf(slot)) != 0;

    /// <summary>The player agrees to exchange what is in a slot.</summary>
    public void Agree(InventorySlotType slot)
    {
        Agreed |= BitOf(slot);
        if (!GameCore.IsServer)
            inventory.CmdForceInventoryExchange((short)slot);
    }

    /// <summary>Whether a skill may come into the inventory; the server offers an exchange where that would help.</summary>
    /// <param name="isHere">The owner stands on it. What lies elsewhere is not on offer.</param>
    public bool Check(SkillProfile skill, bool isHere)
    {
        if (inventory.HasFreeSlotOfCategory(skill.Category))
            return true;

        var offered = Offered;
        var isWelcome = false;
        foreach (var slot in inventory.GetSlotsWithCategory(skill.Category))
        {
            if (skill.Category != SkillCategory.Consumable && inventory.GetSkillInSlot(slot)!.Rarity < skill.Rarity)
            {
                isWelcome = true;
            }
            else if (IsAgreed(slot))
            {
                isWelcome = true;
                offered &= ~BitOf(slot);
            }
            else if (slot is not (InventorySlotType.FirstConsumable or InventorySlotType.SecondConsumable))
            {
                offered |= BitOf(slot);
            }
        }

        if (GameCore.IsServer && isHere)
        {
            _checkedAt = GameCore.Tick;
            Offer(offered);
        }

        return isWelcome;
    }

    /// <summary>Ends offers for something that is gone, which nobody has left.</summary>
    public void RemoveExpired()
    {
        if (Offered != 0 && GameCore.Tick > _checkedAt + TicksToHold)
            Offer(0);
    }

    /// <summary>Ends the offers for a category: the player left, or has exchanged.</summary>
    public void Withdraw(SkillCategory category)
    {
        Agreed = 0;
        if (GameInventoryController.IsDedicatedServer && inventory.IsConnectionReady)
            inventory.TargetRpcResetInventoryForceExchange();

        var offered = Offered;
        foreach (var slot in inventory.GetSlotsWithCategory(category))
            offered &= ~BitOf(slot);

        Offer(offered);
    }

    private static int BitOf(InventorySlotType slot) => 1 << (int)slot;

    private void Offer(int offered)
    {
        if (Offered == offered)
            return;

        Offered = offered;
        if (inventory.IsConnectionReady)
            inventory.TargetRpcUpdateInventoryPossibleExchange(offered);
    }
}
