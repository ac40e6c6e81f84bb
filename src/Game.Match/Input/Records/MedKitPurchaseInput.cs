/*
 * Carries the purchase of a med-kit as a slot and a tick. The slot belongs to the base, whose part
 * is read and written before the tick; changing that order on one side would garble both values.
 */
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player buys a med-kit.</summary>
public sealed class MedKitPurchaseInput : InventorySlotGameInput
{
    public MedKitPurchaseInput(int tick, InventorySlotType slotType) : base(slotType) => Tick = tick;

    internal MedKitPurchaseInput(NetworkReader reader) : base(reader) => Tick = reader.ReadInt32();

    public int Tick { get; }

    public override InputType GetInputType() => InputType.MedKitPurchase;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        base.SerializeInternal(writer);
        writer.WriteInt32(Tick);
    }
}
