using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;
using LiteNetLib.Layers;

namespace Engine.Network;

/// <summary>Shows the server the seal of this client's address, and lets in only what bears the same.</summary>
/// <remarks>
/// The first packet bears a seal that means nothing. The server's notice repeats it, which proves where it comes from,
/// and names the right one. An address that changes on the way, as phones' addresses do, gets another notice.
/// </remarks>
internal sealed class UdpClientDoor() : PacketLayerBase(UdpPacket.MostAdded)
{
    private volatile uint _seal = BitConverter.ToUInt32(RandomNumberGenerator.GetBytes(AddressSeal.Size));
    private volatile uint _ticket;

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        if (length <= AddressSeal.Size || UdpPacket.Cut(data, ref length) != _seal)
        {
            length = 0;
            return;
        }

        if (UdpPacket.KindOf(data) != UdpPacketKind.Unconnected)
            return;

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
        if (UdpPacket.KindOf(packet) == UdpPacketKind.ConnectRequest)
            UdpPacket.Add(packet, ref length, _ticket);

        UdpPacket.Add(packet, ref length, _seal);
    }
}
