using Game.Match.Drops;
using Game.Match.Simulation;
using Game.Match.Skills;

namespace Game.Match.Inventory;

/// <summary>
/// Offers a player without a free slot to exchange a skill for the droppable under their feet, and stores the exchanges that the player agreed to.
/// </summary>
[Reusable]
internal sealed partial class ExchangeOffers(GameInventoryController inventory)
{
    [Dependency] private static partial DroppableTitles Titles { get; }

    /// <summary>Ticks after which an offer or agreement expires. It is renewed in every tick while the player stands on the droppable.</summary>
    private const int TicksToHold = 10;

    private int _checkedAt;
    private int _agreedAt;
    private uint _wanted;

    /// <summary>The slots offered for exchange, one bit each.</summary>
    public int Offered { get; set; }

    /// <summary>The slots that the player agreed to exchange, one bit each.</summary>
    public int Agreed { get; set; }

    /// <summary>The network id of the droppable that the player agreed to take; 0 for none or for any.</summary>
    public uint Awaited => Agreed != 0 ? _wanted : 0;

    public bool IsOffered(InventorySlotType slot) => (Offered & BitOf(slot)) != 0;

    public bool IsAgreed(InventorySlotType slot) => (Agreed & BitOf(slot)) != 0;

    /// <summary>Agrees to exchange the skill in a slot for the droppable that is marked on the player's screen.</summary>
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

    /// <summary>Sets the droppable for the following agreements. Agreements for another one end, as somebody else may have taken it.</summary>
    public void Want(uint droppable)
    {
        if (_wanted != droppable)
            (_wanted, Agreed) = (droppable, 0);

        _agreedAt = GameCore.Tick;
    }

    /// <summary>Whether a skill may be added to the inventory. If an exchange would make room, the server offers it.</summary>
    /// <param name="isHere">Whether the owner stands on the skill. Otherwise no exchange is offered.</param>
    /// <param name="droppable">The network id of the droppable with the skill.</param>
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

    /// <summary>Ends offers and agreements for droppables that have disappeared, without the player leaving them.</summary>
    public void RemoveExpired()
    {
        if (Awaited != 0 && GameCore.Tick > _agreedAt + TicksToHold)
            EndAgreement();

        if (Offered != 0 && GameCore.Tick > _checkedAt + TicksToHold)
            Offer(0);
    }

    /// <summary>Ends the offers for a category after the player left the droppable or has exchanged.</summary>
    /// <param name="droppable">The droppable that the player left. Agreements for another one stay. 0 ends all agreements.</param>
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
