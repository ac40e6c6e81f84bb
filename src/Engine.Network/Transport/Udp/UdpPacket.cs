using System.Buffers.Binary;

namespace Engine.Network;

/// <summary>What both ends have to know of the library's packets before it sees them, or after it made them.</summary>
internal static class UdpPacket
{
    /// <summary>The most that follows a packet: a ticket, or an earlier seal, and a seal.</summary>
    public const int MostAdded = 2 * AddressSeal.Size;

    /// <summary>The server's word to an address whose seal is missing: kind, seal, ticket, and the seal that was shown instead.</summary>
    public const int NoticeSize = 1 + 3 * AddressSeal.Size;

    /// <summary>A client's word that it goes on at another address; it ends with its number at the server.</summary>
    private const int MoveSize = 15;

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

    /// <summary>Whether a packet says that a client goes on at another address, and which one that is.</summary>
    public static bool IsMove(ReadOnlySpan<byte> packet, out int peer)
    {
        var isMove = packet.Length == MoveSize && KindOf(packet) == UdpPacketKind.PeerNotFound;
        peer = isMove ? BinaryPrimitives.ReadInt32LittleEndian(packet[^sizeof(int)..]) : 0;
        return isMove;
    }

    /// <summary>Makes a client's word that it goes on at another address name nobody.</summary>
    public static void Disclaim(Span<byte> move) => BinaryPrimitives.WriteInt32LittleEndian(move[^sizeof(int)..], -1);

    /// <summary>What the packet says of others that arrived, alone or merged with more.</summary>
    public static UdpAnswer FindAnswer(ReadOnlySpan<byte> packet)
    {
        switch (KindOf(packet))
        {
            case UdpPacketKind.Acknowledgement:
                return UdpAnswer.Acknowledgement;
            case UdpPacketKind.Pong:
                return UdpAnswer.Pong;
            case not UdpPacketKind.Merged:
                return UdpAnswer.None;
        }

        for (var rest = packet[1..]; rest.Length > sizeof(ushort);)
        {
            var size = BinaryPrimitives.ReadUInt16LittleEndian(rest);
            rest = rest[sizeof(ushort)..];
            if (size == 0 || size > rest.Length)
                break;

            if (KindOf(rest) == UdpPacketKind.Acknowledgement)
                return UdpAnswer.Acknowledgement;

            rest = rest[size..];
        }

        return UdpAnswer.None;
    }
}

/// <summary>How a peer shows that it hears the other: reliable messages are acknowledged, and every ping has a pong.</summary>
internal enum UdpAnswer
{
    None,
    Pong,
    Acknowledgement,
}

/// <summary>The library's numbers for kinds of packets.</summary>
internal enum UdpPacketKind
{
    Acknowledgement = 3,
    Pong = 5,
    ConnectRequest = 6,
    Unconnected = 9,
    Merged = 13,
    PeerNotFound = 15,
}
