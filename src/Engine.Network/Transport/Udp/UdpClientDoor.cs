using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;
using LiteNetLib.Layers;

namespace Engine.Network;

/// <summary>Shows the server the seal of this client's address, and lets in only what bears the same.</summary>
/// <remarks>
/// The first packet bears a seal that means nothing. The server's notice repeats it, which proves where it comes from,
/// and names the right one. An address that changes on the way, as phones' addresses do, gets another notice; the seal
/// of the address before then proves to the server whose connection goes on.
/// </remarks>
internal sealed class UdpClientDoor() : PacketLayerBase(UdpPacket.MostAdded)
{
    private volatile uint _seal = BitConverter.ToUInt32(RandomNumberGenerator.GetBytes(AddressSeal.Size));
    private volatile uint _ticket;

    /// <summary>The seal by which the server last knew the connection.</summary>
    private volatile uint _known;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (length <= AddressSeal.Size || UdpPacket.Cut(data, ref length) != _seal)
        {
            length = 0;
            return;
        }

        var kind = UdpPacket.KindOf(data);
        if (kind != UdpPacketKind.Unconnected)
        {
            if (kind != UdpPacketKind.PeerNotFound)
                _known = _seal;

            return;
        }

        if (length == UdpPacket.NoticeSize - AddressSeal.Size)
        {
            _ticket = BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(5));
            _seal = BinaryPrimitives.ReadUInt32LittleEndian(data.AsSpan(1));
        }

        length = 0;
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        var packet = data.AsSpan(offset);
        var kind = UdpPacket.KindOf(packet);
        if (kind is UdpPacketKind.ConnectRequest or UdpPacketKind.PeerNotFound)
            UdpPacket.Add(packet, ref length, kind == UdpPacketKind.ConnectRequest ? _ticket : _known);

        UdpPacket.Add(packet, ref length, _seal);
    }
}
