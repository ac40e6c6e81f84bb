using Game.Match.Drops;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>The skills that a player could exchange for what it stands on, for which there is no room, and those that it agreed to.</summary>
[Reusable]
internal sealed partial class ExchangeOffers(GameInventoryController inventory)
{
    [Dependency] private static partial DroppableTitles Titles { get; }

    /// <summary>Whoever stands on something is asked in every tick.</summary>
    private const int TicksToHold = 10;

    private int _checkedAt;
    private int _agreedAt;
    private uint _wanted;

    /// <summary>The slots on offer, one bit each.</summary>
    public int Offered { get; set; }

    /// <summary>The slots that the player agreed to exchange, one bit each.</summary>
    public int Agreed { get; set; }

    /// <summary>What the player agreed to take; 0 for nothing, or for whatever lies there.</summary>
    public uint Awaited => Agreed != 0 ? _wanted : 0;

    public bool IsOffered(InventorySlotType slot) => (Offered & BitOf(slot)) != 0;

    public bool IsAgreed(InventorySlotType slot) => (Agreed & BitOf(slot)) != 0;

    /// <summary>The player agrees to exchange what is in a slot for the thing that he sees marked.</summary>
    public void Agree(InventorySlotType slot)
    {
        var meant = Titles.Meant;
        Want(meant.Exists() ? meant.NetId : 0);
        Agreed |= BitOf(slot);
        if (GameCore.IsServer)
            return;

        inventory.CmdWantDroppable(_wanted);
        inventory.CmdForceInventoryExchange((short)slot);
    }

    /// <summary>What the player agrees to from now on is about one thing; somebody else may have taken it by then.</summary>
    public void Want(uint droppable)
    {
        if (_wanted != droppable)
            (_wanted, Agreed) = (droppable, 0);

        _agreedAt = GameCore.Tick;
    }

    /// <summary>Whether a skill may come into the inventory; the server offers an exchange where that would help.</summary>
    /// <param name="isHere">The owner stands on it. What lies elsewhere is not on offer.</param>
    /// <param name="droppable">The thing that it is.</param>
    public bool Check(SkillProfile skill, bool isHere, uint droppable)
    {
        if (inventory.HasFreeSlotOfCategory(skill.Category))
            return true;

        var offered = Offered;
        var isWelcome = false;
        var isWanted = isHere && (_wanted == 0 || _wanted == droppable);
        foreach (var slot in inventory.GetSlotsWithCategory(skill.Category))
        {
            if (skill.Category != SkillCategory.Consumable && inventory.GetSkillInSlot(slot)!.Rarity < skill.Rarity)
            {
                isWelcome = true;
            }
            else if (IsAgreed(slot))
            {
                isWelcome |= isWanted;
                offered &= ~BitOf(slot);
                if (isWanted)
                    _agreedAt = GameCore.Tick;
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

    /// <summary>Ends offers and agreements for something that is gone, which nobody has left.</summary>
    public void RemoveExpired()
    {
        if (Awaited != 0 && GameCore.Tick > _agreedAt + TicksToHold)
            EndAgreement();

        if (Offered != 0 && GameCore.Tick > _checkedAt + TicksToHold)
            Offer(0);
    }

    /// <summary>Ends the offers for a category: the player left, or has exchanged.</summary>
    /// <param name="droppable">The thing that he left; what he agreed to about another one stays. 0 ends everything.</param>
    public void Withdraw(SkillCategory category, uint droppable)
    {
        if (droppable == 0 || Awaited == 0 || Awaited == droppable)
            EndAgreement();

        var offered = Offered;
        foreach (var slot in inventory.GetSlotsWithCategory(category))
            offered &= ~BitOf(slot);

        Offer(offered);
    }

    private void EndAgreement()
    {
        Agreed = 0;
        if (GameInventoryController.IsDedicatedServer && inventory.IsConnectionReady)
            inventory.TargetRpcResetInventoryForceExchange();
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
