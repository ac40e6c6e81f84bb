/*
 * Decodes variable-length integers, whose first byte is either the value itself or a marker for
 * how many bytes follow. All reads go through ReadPackedUInt64; the narrower and signed ones
 * convert its result.
 */
namespace Engine.Network;

public sealed partial class NetworkReader
{
    public uint ReadPackedUInt32()
    {
        var value = ReadPackedUInt64();
        return value <= uint.MaxValue ? (uint)value : throw new WireException($"{value} does not fit into 32 bits.");
    }

    public int ReadPackedInt32()
    {
        var value = ReadPackedUInt32();
        // Undoes the zigzag order 0, -1, 1, -2: 3 becomes 1 ^ -1 = -2.
        return (int)(value >> 1) ^ -(int)(value & 1);
    }

    public long ReadPackedInt64()
    {
        var value = ReadPackedUInt64();
        return (long)(value >> 1) ^ -(long)(value & 1);
    }

    public ulong ReadPackedUInt64()
    {
        var first = ReadByte();
        if (first <= PackedInteger.OneByteMaximum)
            return first;

        if (first < PackedInteger.ThreeByteMarker)
            return PackedInteger.OneByteMaximum + ((uint)(first - PackedInteger.TwoByteMarker) << 8) + ReadByte();

        if (first == PackedInteger.ThreeByteMarker)
        {
            var rest = Take(2);
            return PackedInteger.TwoByteMaximum + 1 + ((uint)rest[0] << 8) + rest[1];
        }

        // Markers 250 to 255 announce 3 to 8 bytes, lowest first, so the loop starts at the last.
        var bytes = Take(first - PackedInteger.ThreeByteMarker + PackedInteger.SmallestMarkedBytes - 1);
        var value = 0UL;
        for (var index = bytes.Length - 1; index >= 0; index--)
            value = (value << 8) | bytes[index];

        return value;
    }
}
