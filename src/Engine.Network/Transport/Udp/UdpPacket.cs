using System.Buffers.Binary;

namespace Engine.Network;

/// <summary>Knowledge about the network library's packets that both ends need to check and extend them.</summary>
internal static class UdpPacket
{
    /// <summary>The maximum number of bytes added to a packet: a ticket or an earlier seal, and a seal.</summary>
    public const int MostAdded = 2 * AddressSeal.Size;

    /// <summary>The size of the notice that the server sends after a wrong seal: kind, right seal, ticket, and the wrong seal.</summary>
    public const int NoticeSize = 1 + 3 * AddressSeal.Size;

    /// <summary>
    /// The size of the packet by which a client continues its connection from another address; it ends with the client's number on the
    /// server.
    /// </summary>
    private const int MoveSize = 15;

    private const int KindMask = 0x1F;

    public static UdpPacketKind KindOf(ReadOnlySpan<byte> packet) => (UdpPacketKind)(packet[0] & KindMask);

    /// <summary>Removes the last four bytes and returns them.</summary>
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

    /// <summary>Whether a client continues its connection from another address with this packet, and the number of that client.</summary>
    public static bool IsMove(ReadOnlySpan<byte> packet, out int peer)
    {
        var isMove = packet.Length == MoveSize && KindOf(packet) == UdpPacketKind.PeerNotFound;
        peer = isMove ? BinaryPrimitives.ReadInt32LittleEndian(packet[^sizeof(int)..]) : 0;
        return isMove;
    }

    /// <summary>Replaces the client's number in such a packet by an invalid one.</summary>
    public static void Disclaim(Span<byte> move) => BinaryPrimitives.WriteInt32LittleEndian(move[^sizeof(int)..], -1);

    /// <summary>Finds a confirmation of received packets, in a single packet or in one that merges several.</summary>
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

/// <summary>Confirmations that a peer receives packets: acknowledgements of reliable messages, and pongs for pings.</summary>
internal enum UdpAnswer
{
    None,
    Pong,
    Acknowledgement,
}

/// <summary>The network library's numbers for the kinds of packets.</summary>
internal enum UdpPacketKind
{
    Acknowledgement = 3,
    Pong = 5,
    ConnectRequest = 6,
    Unconnected = 9,
    Merged = 13,
    PeerNotFound = 15,
}
