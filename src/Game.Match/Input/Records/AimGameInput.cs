using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player aims a slot's skill in a direction, whose length is how far the stick is pushed.</summary>
public class AimGameInput : InventorySlotGameInput
{
    private readonly byte _dirAngle;
    private readonly ushort _aimIntensity;

    public AimGameInput(Vector2 direction, InventorySlotType slotType, int tick, bool isCancelling, bool canUse) : base(slotType)
    {
        _dirAngle = PackedDirection.Pack(direction);
        _aimIntensity = PackedDirection.PackIntensity(direction);
        (Tick, IsCancelling, CanUse) = (tick, isCancelling, canUse);
    }

    internal AimGameInput(NetworkReader reader) : base(SlotFlags.Read(reader).SlotType)
    {
        _dirAngle = reader.ReadByte();
        (_, CanUse, IsCancelling) = SlotFlags.Read(reader);
        _aimIntensity = reader.ReadUInt16();
        Tick = reader.ReadInt32();
    }

    public Vector2 AimDir => PackedDirection.UnpackIntensity(_aimIntensity) * PackedDirection.Unpack(_dirAngle);

    /// <summary>When the player aimed there.</summary>
    public int Tick { get; }

    /// <summary>The stick is where letting go does nothing.</summary>
    public bool IsCancelling { get; }

    public bool CanUse { get; }

    public override InputType GetInputType() => InputType.Aim;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        var flags = new SlotFlags(SlotType, CanUse, IsCancelling);
        flags.Write(writer);
        writer.WriteByte(_dirAngle);
        flags.Write(writer);
        writer.WriteUInt16(_aimIntensity);
        writer.WriteInt32(Tick);
    }
}
