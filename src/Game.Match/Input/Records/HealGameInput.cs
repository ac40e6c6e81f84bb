/*
 * Carries the use of a med-kit: the base holds the slot and this class appends the tick. The base
 * goes first both when reading and when writing, which keeps the two in step.
 */
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player uses a med-kit.</summary>
public sealed class HealGameInput : InventorySlotGameInput
{
    public HealGameInput(int tick, InventorySlotType slotType) : base(slotType) => Tick = tick;

    internal HealGameInput(NetworkReader reader) : base(reader) => Tick = reader.ReadInt32();

    public int Tick { get; }

    public override InputType GetInputType() => InputType.Heal;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        base.SerializeInternal(writer);
        writer.WriteInt32(Tick);
    }
}
