using System.Buffers.Binary;

namespace Engine.Network;

/// <summary>What both ends have to know of the library's packets before it sees them, or after it made them.</summary>
internal static class UdpPacket
{
    /// <summary>The most that follows a packet: a ticket and a seal.</summary>
    public const int MostAdded = 2 * AddressSeal.Size;

    /// <summary>The server's word to an address whose seal is missing: kind, ticket, seal, and the seal that was shown instead.</summary>
    public const int NoticeSize = 1 + 3 * AddressSeal.Size;

    private const int KindMask = 0x1F;

    public static UdpPacketKind KindOf(ReadOnlySpan<byte> packet) => (UdpPacketKind)(packet[0] & KindMask);

    /// <summary>Takes the last four bytes off.</summary>
    public static uint Cut(ReadOnlySpan<byte> data, ref int length)
    {
        length -= AddressSeal.Size;
        return BinaryPrimitives.ReadUInt32LittleEndian(data[length..]);
    }

    public static void Add(Span<byte> data, ref int length, uint value)
    {
        BinaryPrimitives.WriteUInt32LittleEndian(data[length..], value);
        length += AddressSeal.Size;
    }

    /// <summary>Whether the packet says that something arrived, alone or among others.</summary>
    public static bool Acknowledges(ReadOnlySpan<byte> packet)
    {
        if (KindOf(packet) != UdpPacketKind.Merged)
            return KindOf(packet) is UdpPacketKind.Acknowledgement or UdpPacketKind.Pong;

        for (var rest = packet[1..]; rest.Length > sizeof(ushort);)
        {
            var size = BinaryPrimitives.ReadUInt16LittleEndian(rest);
            rest = rest[sizeof(ushort)..];
            if (size == 0 || size > rest.Length)
                return false;

            if (KindOf(rest) == UdpPacketKind.Acknowledgement)
                return true;

            rest = rest[size..];
        }

        return false;
    }
}

/// <summary>The library's numbers for kinds of packets.</summary>
internal enum UdpPacketKind
{
    Acknowledgement = 3,
    Pong = 5,
    ConnectRequest = 6,
    Unconnected = 9,
    Merged = 13,
}
