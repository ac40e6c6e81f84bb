using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>Where a stick was pushed when its player let go, and how far.</summary>
[Wire]
public readonly partial record struct StickRelease(byte Angle, short Magnitude)
{
    public static implicit operator StickRelease(Vector2 direction) => new(PackedDirection.PackShare(direction), PackedDirection.PackMagnitude(direction));

    /// <summary>At most 1 long, whatever a client claims.</summary>
    public Vector2 Direction => PackedDirection.Unpack(Angle, PackedDirection.UnpackMagnitude(Magnitude));
}

/// <summary>Where a stick is pushed, and how far.</summary>
[Wire]
public readonly partial record struct StickAim(byte Angle, ushort Intensity)
{
    public static implicit operator StickAim(Vector2 direction) => new(PackedDirection.Pack(direction), PackedDirection.PackIntensity(direction));

    /// <inheritdoc cref="StickRelease.Direction"/>
    public Vector2 Direction => PackedDirection.Unpack(Angle, PackedDirection.UnpackIntensity(Intensity));
}

/// <summary>A slot that shares its byte with two flags.</summary>
public readonly record struct SlotFlags(InventorySlotType SlotType, bool Sixth, bool Seventh) : IWireRecord<SlotFlags>
{
    private const int SlotMask = 0x3F;

    public static SlotFlags Read(NetworkReader reader)
    {
        var packed = reader.ReadByte();
        return new SlotFlags(GameInput.Check((InventorySlotType)(packed & SlotMask)), (packed & 1 << 6) != 0, (packed & 1 << 7) != 0);
    }

    public void Write(NetworkWriter writer) =>
        writer.WriteByte((byte)((int)SlotType | (Sixth ? 1 << 6 : 0) | (Seventh ? 1 << 7 : 0)));
}

/// <summary>A slot whose skill is aimed. Its byte travels twice, and the second counts.</summary>
[Wire]
public readonly partial record struct AimedSlot(SlotFlags First, byte Angle, SlotFlags Flags, ushort Intensity)
{
    /// <param name="slotType">The slot.</param>
    /// <param name="direction">Where the stick is pushed, and how far.</param>
    /// <param name="isCancelling">The stick is where letting go does nothing.</param>
    /// <param name="canUse">The skill is ready.</param>
    public AimedSlot(InventorySlotType slotType, Vector2 direction, bool isCancelling = false, bool canUse = true)
        : this(new SlotFlags(slotType, canUse, isCancelling), PackedDirection.Pack(direction), new SlotFlags(slotType, canUse, isCancelling), PackedDirection.PackIntensity(direction))
    {
    }

    /// <inheritdoc cref="StickRelease.Direction"/>
    public Vector2 Direction => new StickAim(Angle, Intensity).Direction;
}
