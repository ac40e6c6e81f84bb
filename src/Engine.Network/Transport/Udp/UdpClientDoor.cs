using System.Buffers.Binary;
using System.Net;
using System.Security.Cryptography;
using LiteNetLib.Layers;

namespace Engine.Network;

/// <summary>Adds the seal of this client's address to packets for the server, and accepts only packets with the same seal.</summary>
/// <remarks>
/// The first packet has a random seal. The server answers with a notice, which repeats that seal as proof of its origin and contains
/// the right one. If the client's address changes, as it does on phones, the server sends another notice; the previous seal then proves
/// which connection the client continues.
/// </remarks>
internal sealed class UdpClientDoor() : PacketLayerBase(UdpPacket.MostAdded)
{
    private volatile uint _seal = BitConverter.ToUInt32(RandomNumberGenerator.GetBytes(AddressSeal.Size));
    private volatile uint _ticket;

    /// <summary>The last seal with which the server has accepted the connection.</summary>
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
