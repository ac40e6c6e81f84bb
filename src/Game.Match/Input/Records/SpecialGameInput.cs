/*
 * Carries one use of a special over the network, holding the direction as a packed angle and
 * magnitude from construction on, so that sender and receiver compute MoveDir from the same
 * values. Subclasses append their own data or change only the input type.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player uses the special.</summary>
public class SpecialGameInput : InventorySlotGameInput
{
    private readonly byte _angleDir;
    private readonly short _magnitude;

    public SpecialGameInput(Vector2 direction, int inputTick, short inputDelay, InventorySlotType slotType) : base(slotType)
    {
        (InputTick, InputDelay) = (inputTick, inputDelay);
        _angleDir = PackedDirection.PackShare(direction);
        _magnitude = PackedDirection.PackMagnitude(direction);
    }

    internal SpecialGameInput(NetworkReader reader) : base(reader)
    {
        InputTick = reader.ReadInt32();
        InputDelay = reader.ReadInt16();
        _angleDir = reader.ReadByte();
        _magnitude = reader.ReadInt16();
    }

    /// <summary>The tick that the player means it for.</summary>
    public int InputTick { get; protected init; }

    /// <summary>How many ticks it waits for the use before.</summary>
    public short InputDelay { get; }

    /// <summary>
    /// An angle of one byte has at most 256 values, so this can differ slightly from the direction
    /// passed in.
    /// </summary>
    public Vector2 MoveDir => PackedDirection.UnpackMagnitude(_magnitude) * PackedDirection.Unpack(_angleDir);

    public override InputType GetInputType() => InputType.Special;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        // Order and widths must match the reading constructor, base part first, because nothing in
        // the data marks the fields.
        base.SerializeInternal(writer);
        writer.WriteInt32(InputTick);
        writer.WriteInt16(InputDelay);
        writer.WriteByte(_angleDir);
        writer.WriteInt16(_magnitude);
    }
}
