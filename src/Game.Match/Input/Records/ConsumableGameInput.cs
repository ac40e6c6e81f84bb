/*
 * Carries the use of a consumable, with the aim split into an angle byte and a length in
 * hundredths. SerializeInternal and the reading constructor follow the same order, base part
 * first, so a field added to one belongs at the same place in the other.
 */
using System.Numerics;
using Engine.Network;
using Game.Match.Inventory;

namespace Game.Match.Input;

/// <summary>The player uses a consumable.</summary>
public sealed class ConsumableGameInput : InventorySlotGameInput
{
    private readonly byte _dirAngle;
    private readonly ushort _aimIntensity;
    /// <summary>
    /// Not serialized, so an input that was just read has false here until SetIsBroadCastable is
    /// called.
    /// </summary>
    private bool _isBroadcastable;

    public ConsumableGameInput(int tick, InventorySlotType slotType, Vector2 direction, short useDelay) : base(slotType)
    {
        (Tick, UseDelay) = (tick, useDelay);
        _dirAngle = PackedDirection.Pack(direction);
        // Rounds to the nearest hundredth: a length of 0.756 is stored as 76, and AimDir returns
        // it as 0.76.
        _aimIntensity = PackedDirection.PackIntensity(direction);
    }

    internal ConsumableGameInput(NetworkReader reader) : base(reader)
    {
        Tick = reader.ReadInt32();
        _dirAngle = reader.ReadByte();
        _aimIntensity = reader.ReadUInt16();
        UseDelay = reader.ReadInt16();
    }

    public int Tick { get; }

    /// <summary>In how many ticks it takes effect.</summary>
    public short UseDelay { get; }

    public Vector2 AimDir => PackedDirection.UnpackIntensity(_aimIntensity) * PackedDirection.Unpack(_dirAngle);

    public override InputType GetInputType() => InputType.Consumable;

    public override bool IsBroadcastable() => _isBroadcastable;

    public void SetIsBroadCastable(bool isBroadcastable) => _isBroadcastable = isBroadcastable;

    protected override void SerializeInternal(NetworkWriter writer)
    {
        base.SerializeInternal(writer);
        writer.WriteInt32(Tick);
        writer.WriteByte(_dirAngle);
        writer.WriteUInt16(_aimIntensity);
        writer.WriteInt16(UseDelay);
    }
}
