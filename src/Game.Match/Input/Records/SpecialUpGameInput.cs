using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;
using Game.Match.Simulation;

namespace Game.Match.Input;

/// <summary>The player lets go of a special that was charged.</summary>
public sealed class SpecialUpGameInput : SpecialGameInput
{
    public SpecialUpGameInput(Vector2 direction, int inputTick, short deltaTick) : base(direction, inputTick, 0, InventorySlotType.Special) => DeltaTick = deltaTick;

    internal SpecialUpGameInput(NetworkReader reader) : base(reader)
    {
        DeltaTick = reader.ReadInt16();

        // The charge ends when the other side hears of it.
        InputTick = GameCore.Tick;
    }

    /// <summary>For how many ticks it was held.</summary>
    public short DeltaTick { get; }

    public override InputType GetInputType() => InputType.SpecialUp;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        base.SerializeInternal(writer);
        writer.WriteInt16(DeltaTick);
    }
}
