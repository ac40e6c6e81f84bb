using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The direction of a stick when the player released it, and how far it was pushed.</summary>
[Wire]
public readonly partial record struct StickRelease(byte Angle, short Magnitude)
{
    public static implicit operator StickRelease(Vector2 direction) => new(PackedDirection.PackShare(direction), PackedDirection.PackMagnitude(direction));

    /// <summary>The direction with a length of at most 1, even if a client claims more.</summary>
    public Vector2 Direction => PackedDirection.Unpack(Angle, PackedDirection.UnpackMagnitude(Magnitude));
}

/// <summary>The direction in which a stick is held, and how far it is pushed.</summary>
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

/// <summary>A slot whose skill is aimed. The byte of the slot is sent twice, and the second one counts.</summary>
[Wire]
public readonly partial record struct AimedSlot(SlotFlags First, byte Angle, SlotFlags Flags, ushort Intensity)
{
    /// <param name="slotType">The slot.</param>
    /// <param name="direction">The direction of the stick, as long as the share by which it is pushed.</param>
    /// <param name="isCancelling">Whether the stick is in the area where releasing it cancels.</param>
    /// <param name="canUse">Whether the skill is ready.</param>
    public AimedSlot(InventorySlotType slotType, Vector2 direction, bool isCancelling = false, bool canUse = true)
        : this(new SlotFlags(slotType, canUse, isCancelling), PackedDirection.Pack(direction), new SlotFlags(slotType, canUse, isCancelling), PackedDirection.PackIntensity(direction))
    {
    }

    /// <inheritdoc cref="StickRelease.Direction"/>
    public Vector2 Direction => new StickAim(Angle, Intensity).Direction;
}
