/*
 * Carries a delayed shot between machines, with its direction packed into an angle byte and a
 * length. One constructor packs the caller's values, the other reads them back in the order in
 * which SerializeInternal writes them, so both must change together.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player fires a weapon that is not ready yet; it fires by itself once it is.</summary>
public sealed class BufferInput : InventorySlotGameInput
{
    private readonly byte _shootAngleDir;
    private readonly short _shootMagnitude;

    public BufferInput(int waitTime, int tick, Vector2 direction, InventorySlotType slotType, int shootDelay) : base(slotType)
    {
        (WaitTime, Tick, ShootDelay) = (waitTime, tick, shootDelay);
        // PackShare divides before it multiplies, unlike Pack, so the two can round differently;
        // swapping them could change the byte that is sent.
        _shootAngleDir = PackedDirection.PackShare(direction);
        // The length is kept in steps of about 0.01 and capped at 327.67. A zero vector gets
        // length 0, so ShootDir is zero again whatever the angle byte holds.
        _shootMagnitude = PackedDirection.PackMagnitude(direction);
    }

    internal BufferInput(NetworkReader reader) : base(reader)
    {
        WaitTime = reader.ReadInt32();
        Tick = reader.ReadInt32();
        ShootDelay = reader.ReadInt32();
        _shootAngleDir = reader.ReadByte();
        _shootMagnitude = reader.ReadInt16();
    }

    /// <summary>The ticks until it fires.</summary>
    public int WaitTime { get; }

    public int Tick { get; }
    public int ShootDelay { get; }
    public Vector2 ShootDir => PackedDirection.UnpackMagnitude(_shootMagnitude) * PackedDirection.Unpack(_shootAngleDir);

    public override InputType GetInputType() => InputType.Buffer;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        base.SerializeInternal(writer);
        writer.WriteInt32(WaitTime);
        writer.WriteInt32(Tick);
        writer.WriteInt32(ShootDelay);
        writer.WriteByte(_shootAngleDir);
        writer.WriteInt16(_shootMagnitude);
    }
}
