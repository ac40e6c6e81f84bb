/*
 * Encodes integers in the shortest of four forms, which NetworkReader tells apart by the first
 * byte. Signed values are first interleaved around zero (0, -1, 1, -2 become 0, 1, 2, 3), so that
 * small negative ones stay short, and then take the same path through WritePackedUInt64.
 */
using System.Buffers.Binary;

namespace Engine.Network;

public sealed partial class NetworkWriter
{
    /// <summary>Writes a variable-length integer: one byte for small values, more for larger ones.</summary>
    public void WritePackedUInt32(uint value) => WritePackedUInt64(value);

    /// <summary>Writes a signed variable-length integer, which is short for values near zero.</summary>
    public void WritePackedInt32(int value) => WritePackedUInt64((uint)((value << 1) ^ (value >> 31)));

    /// <inheritdoc cref="WritePackedInt32"/>
    public void WritePackedInt64(long value) => WritePackedUInt64((ulong)((value << 1) ^ (value >> 63)));

    /// <inheritdoc cref="WritePackedUInt32"/>
    public void WritePackedUInt64(ulong value)
    {
        if (value <= PackedInteger.OneByteMaximum)
        {
            WriteByte((byte)value);
        }
        else if (value <= PackedInteger.TwoByteMaximum)
        {
            // 1000 leaves 760, which is 2 * 256 + 248 and is written as 243, 248.
            var rest = (uint)value - PackedInteger.OneByteMaximum;
            var bytes = Append(2);
            bytes[0] = (byte)((rest >> 8) + PackedInteger.TwoByteMarker);
            bytes[1] = (byte)rest;
        }
        else if (value <= PackedInteger.ThreeByteMaximum)
        {
            // Counting from 2288 lets two bytes reach 67823.
            var rest = (uint)value - PackedInteger.TwoByteMaximum - 1;
            var bytes = Append(3);
            bytes[0] = PackedInteger.ThreeByteMarker;
            bytes[1] = (byte)(rest >> 8);
            bytes[2] = (byte)rest;
        }
        else
        {
            WriteMarkedBytes(value);
        }
    }

    private void WriteMarkedBytes(ulong value)
    {
        // Stopping at 8 bytes matters, because a shift by 64 would count as a shift by 0 and the
        // loop would go on.
        var count = PackedInteger.SmallestMarkedBytes;
        while (count < sizeof(ulong) && value >> (count * 8) != 0)
            count++;

        Span<byte> all = stackalloc byte[sizeof(ulong)];
        BinaryPrimitives.WriteUInt64LittleEndian(all, value);

        var bytes = Append(count + 1);
        // 3 bytes get marker 250, 8 bytes get 255.
        bytes[0] = (byte)(PackedInteger.ThreeByteMarker + count - PackedInteger.SmallestMarkedBytes + 1);
        all[..count].CopyTo(bytes[1..]);
    }
}
