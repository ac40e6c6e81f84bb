/*
 * Carries a purchase as the slot, which the base handles, followed by the tick. The reading
 * constructor takes the tick only after the base has read its part, matching the order in
 * SerializeInternal.
 */
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player buys the consumable that is on offer.</summary>
public sealed class ConsumablePurchaseInput : InventorySlotGameInput
{
    public ConsumablePurchaseInput(int tick, InventorySlotType slotType) : base(slotType) => Tick = tick;

    internal ConsumablePurchaseInput(NetworkReader reader) : base(reader) => Tick = reader.ReadInt32();

    public int Tick { get; }

    public override InputType GetInputType() => InputType.ConsumablePurchase;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        base.SerializeInternal(writer);
        writer.WriteInt32(Tick);
    }
}
