using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player no longer aims a special or a consumable.</summary>
/// <param name="slotType">Its slot.</param>
/// <param name="delayToHide">In how many ticks that shows.</param>
/// <param name="cancelled">Without using it.</param>
public sealed class AimHideGenericGameInput(InventorySlotType slotType, short delayToHide, bool cancelled) : GameInput
{
    internal AimHideGenericGameInput(NetworkReader reader)
        : this(InventorySlotGameInput.ReadSlot(reader.ReadByte()), reader.ReadInt16(), reader.ReadBool())
    {
    }

    public InventorySlotType SlotType { get; } = slotType;
    public short DelayToHide { get; } = delayToHide;
    public bool Cancelled { get; } = cancelled;

    public override InputType GetInputType() => InputType.AimHideGeneric;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        writer.WriteByte((byte)SlotType);
        writer.WriteInt16(DelayToHide);
        writer.WriteBool(Cancelled);
    }
}
