using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player no longer aims a skill that changes while it is aimed.</summary>
/// <param name="slotType">The skill's slot.</param>
/// <param name="cancelled">Without using it.</param>
/// <param name="tickToHide">When that shows.</param>
public sealed class AimHideDynamicGameInput(InventorySlotType slotType, bool cancelled, int tickToHide) : GameInput
{
    internal AimHideDynamicGameInput(NetworkReader reader)
        : this(InventorySlotGameInput.ReadSlot(reader.ReadByte()), reader.ReadBool(), reader.ReadInt32())
    {
    }

    public InventorySlotType SlotType { get; } = slotType;
    public bool Cancelled { get; } = cancelled;
    public int TickToHide { get; } = tickToHide;

    public override InputType GetInputType() => InputType.AimHideDynamic;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        writer.WriteByte((byte)SlotType);
        writer.WriteBool(Cancelled);
        writer.WriteInt32(TickToHide);
    }
}
