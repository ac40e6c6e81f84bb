using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player lets go of a weapon that fires bursts, which fires unless it is cancelled.</summary>
public sealed class AimShootCancelGameInput : GameInput
{
    private readonly byte _delayToHide;
    private readonly byte _dirAngle;

    /// <param name="slotType">The weapon's slot.</param>
    /// <param name="direction">Where it fires.</param>
    /// <param name="canceled">It does not.</param>
    /// <param name="delayToHide">In how many ticks, of which the low byte travels.</param>
    /// <param name="buffered">The use was spent before.</param>
    public AimShootCancelGameInput(InventorySlotType slotType, Vector2 direction, bool canceled, short delayToHide, bool buffered)
    {
        (SlotType, Canceled, Buffered) = (slotType, canceled, buffered);
        _delayToHide = (byte)delayToHide;
        _dirAngle = PackedDirection.Pack(direction);
    }

    internal AimShootCancelGameInput(NetworkReader reader)
    {
        (SlotType, Buffered, Canceled) = SlotFlags.Read(reader);
        _delayToHide = reader.ReadByte();
        _dirAngle = reader.ReadByte();
    }

    public InventorySlotType SlotType { get; }
    public bool Canceled { get; }
    public bool Buffered { get; }
    public short DelayToHide => _delayToHide;
    public Vector2 Direction => PackedDirection.Unpack(_dirAngle);

    public override InputType GetInputType() => InputType.AimShootCancel;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        new SlotFlags(SlotType, Buffered, Canceled).Write(writer);
        writer.WriteByte(_delayToHide);
        writer.WriteByte(_dirAngle);
    }
}
