/*
 * Computes a checksum eight bytes at a time, then byte by byte for the rest; inverting both start
 * and result makes empty input give 0.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace Engine;

/// <summary>The CRC-32C of a block of bytes.</summary>
internal static class Checksum
{
    public static uint Of(ReadOnlySpan<byte> bytes)
    {
        var crc = uint.MaxValue;
        for (; bytes.Length >= 8; bytes = bytes[8..])
            crc = BitOperations.Crc32C(crc, BinaryPrimitives.ReadUInt64LittleEndian(bytes));

        foreach (var value in bytes)
            crc = BitOperations.Crc32C(crc, value);

        return ~crc;
    }
}
