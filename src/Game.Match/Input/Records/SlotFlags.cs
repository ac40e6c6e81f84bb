/*
 * Packs an inventory slot and two flags into one byte, and splits them again on reading.
 */
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>A slot that shares its byte with two flags.</summary>
internal readonly record struct SlotFlags(InventorySlotType SlotType, bool Sixth, bool Seventh)
{
    private const int SlotMask = 0x3F;

    public static SlotFlags Read(NetworkReader reader)
    {
        var packed = reader.ReadByte();
        return new SlotFlags(InventorySlotGameInput.ReadSlot(packed & SlotMask), (packed & 1 << 6) != 0, (packed & 1 << 7) != 0);
    }

    /// <summary>
    /// Slot 5 with only Sixth set gives 5 + 64 = 69; a slot above 63 would spill into the flag
    /// bits.
    /// </summary>
    public void Write(NetworkWriter writer) =>
        writer.WriteByte((byte)((int)SlotType | (Sixth ? 1 << 6 : 0) | (Seventh ? 1 << 7 : 0)));
}
