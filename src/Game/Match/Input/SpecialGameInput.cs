using System.Numerics;
using Engine.Network;
using Game.Match.Characters;

namespace Game.Match.Input;

/// <summary>A player uses the special of his character towards somewhere.</summary>
/// <param name="SlotType">Where the special is.</param>
/// <param name="InputTick">The tick that the player means it for.</param>
/// <param name="InputDelay">How many ticks later it begins.</param>
/// <param name="AngleDir">The direction as it travels, one of 256.</param>
/// <param name="Magnitude">The length of the direction as it travels.</param>
public record SpecialGameInput(InventorySlotType SlotType, int InputTick, short InputDelay, byte AngleDir, short Magnitude) : InventorySlotGameInput(SlotType)
{
    /// <summary>The longest direction that can be said.</summary>
    private const float Longest = 327.67f;

    public SpecialGameInput(InventorySlotType slotType, Vector2 moveDir, int inputTick, short inputDelay = 0)
        : this(
            slotType,
            inputTick,
            inputDelay,
            (byte)((MathF.Atan2(moveDir.Y, moveDir.X) + MathF.PI) / (2 * MathF.PI) * byte.MaxValue),
            (short)Math.Clamp(moveDir.Length() / Longest * short.MaxValue, 0, short.MaxValue))
    {
    }

    /// <summary>The direction in the plane, as long as the player pulled the stick.</summary>
    public Vector2 MoveDir
    {
        get
        {
            var (sin, cos) = MathF.SinCos((2 * AngleDir / (float)byte.MaxValue - 1) * MathF.PI);
            return new Vector2(cos, sin) * (Magnitude / (float)short.MaxValue * Longest);
        }
    }

    public static SpecialGameInput Read(NetworkReader reader) =>
        new((InventorySlotType)reader.ReadByte(), reader.ReadInt32(), reader.ReadInt16(), reader.ReadByte(), reader.ReadInt16());

    public void Write(NetworkWriter writer)
    {
        writer.WriteByte((byte)SlotType);
        writer.WriteInt32(InputTick);
        writer.WriteInt16(InputDelay);
        writer.WriteByte(AngleDir);
        writer.WriteInt16(Magnitude);
    }
}
