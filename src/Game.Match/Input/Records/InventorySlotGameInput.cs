using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>What a player does with a slot of the inventory.</summary>
public abstract record InventorySlotGameInput(InventorySlotType SlotType) : GameInput
{
    public InventorySlotType SlotType { get; } = Check(SlotType);

    /// <summary>Refuses slots that there are not.</summary>
    internal static InventorySlotType Check(InventorySlotType slot) =>
        slot <= InventorySlotType.TriggeredAbility ? slot : throw new WireException($"There is no slot {slot}.");
}
