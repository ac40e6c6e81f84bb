using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player fires a weapon in a direction, whose length says how far.</summary>
public sealed class ShootGameInput : InventorySlotGameInput
{
    private readonly byte _shootAngleDir;
    private readonly short _shootMagnitude;

    public ShootGameInput(int tick, Vector2 direction, InventorySlotType slotType, short shootDelay, bool buffered) : base(slotType)
    {
        (Tick, ShootDelay, Buffered) = (tick, shootDelay, buffered);
        _shootAngleDir = PackedDirection.PackShare(direction);
        _shootMagnitude = PackedDirection.PackMagnitude(direction);
    }

    internal ShootGameInput(NetworkReader reader) : base(reader)
    {
        Tick = reader.ReadInt32();
        ShootDelay = reader.ReadInt16();
        _shootAngleDir = reader.ReadByte();
        _shootMagnitude = reader.ReadInt16();
        Buffered = reader.ReadBool();
    }

    /// <summary>The tick that the player means it for.</summary>
    public int Tick { get; }

    /// <summary>How many ticks the shot waits for the one before.</summary>
    public short ShootDelay { get; }

    /// <summary>The use was spent before.</summary>
    public bool Buffered { get; }

    public Vector2 ShootDir => PackedDirection.UnpackMagnitude(_shootMagnitude) * PackedDirection.Unpack(_shootAngleDir);

    public override InputType GetInputType() => InputType.Shoot;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        base.SerializeInternal(writer);
        writer.WriteInt32(Tick);
        writer.WriteInt16(ShootDelay);
        writer.WriteByte(_shootAngleDir);
        writer.WriteInt16(_shootMagnitude);
        writer.WriteBool(Buffered);
    }
}
