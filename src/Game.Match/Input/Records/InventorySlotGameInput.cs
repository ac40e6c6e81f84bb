using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>What a player does with a slot of the inventory.</summary>
public abstract class InventorySlotGameInput : GameInput
{
    protected InventorySlotGameInput(InventorySlotType slotType) => SlotType = slotType;

    protected InventorySlotGameInput(NetworkReader reader) => SlotType = ReadSlot(reader.ReadByte());

    public InventorySlotType SlotType { get; }

    protected override void SerializeInternal(NetworkWriter writer) => writer.WriteByte((byte)SlotType);

    internal static InventorySlotType ReadSlot(int slot) =>
        slot <= (int)InventorySlotType.TriggeredAbility ? (InventorySlotType)slot : throw new WireException($"There is no slot {slot}.");
}
