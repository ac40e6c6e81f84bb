using System.Buffers.Binary;
using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Engine.Network;

/// <summary>Looks at every packet before the library does: lets in what bears its sender's seal, and out what the receiver still hears.</summary>
internal sealed class UdpServerDoor() : PacketLayerBase(UdpPacket.MostAdded)
{
    /// <summary>The library sends whatever leaves here, so that what nobody shall get goes to the port of this machine that throws everything away.</summary>
    private static readonly IPEndPoint Nowhere = new(IPAddress.Loopback, 9);

    private readonly AddressSeal _seal = new();
    private volatile bool _isAccepting;

    /// <summary>Sends the notices.</summary>
    public NetManager Manager { private get; set; } = null!;

    /// <summary>What packets from and to an address end with; who is connected has it at hand.</summary>
    public uint SealOf(IPEndPoint address) => address is NetPeer { Tag: UdpPeer peer } ? peer.Seal : _seal.Of(address);

    /// <summary>Makes a connection of a request. Until that is done, the library would deny knowing the client to whom it has just said yes.</summary>
    public NetPeer Accept(ConnectionRequest request)
    {
        _isAccepting = true;
        var peer = request.Accept();
        _isAccepting = false;
        return peer;
    }

    public override void ProcessInboundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int length)
    {
        var received = length;
        if (!TryOpen(endPoint, data, ref length, out var shown))
        {
            length = 0;

            // An answer longer than the question would make this server a weapon.
            if (received >= UdpPacket.NoticeSize)
                Notify(endPoint, shown);
        }
        else if (endPoint is not NetPeer peer)
        {
            // Whoever is being accepted repeats what came too early.
            if (_isAccepting)
                length = 0;
        }
        else if (peer.Tag is UdpPeer known)
        {
            known.Hearing.Note(UdpPacket.FindAnswer(data.AsSpan(0, length)), Environment.TickCount64);
        }
    }

    public override void ProcessOutBoundPacket(ref IPEndPoint endPoint, ref byte[] data, ref int offset, ref int length)
    {
        if (UdpPacket.KindOf(data.AsSpan(offset)) == UdpPacketKind.Unconnected)
            return;

        if (endPoint is NetPeer { Tag: UdpPeer peer } && !peer.Hearing.Allows(length, Environment.TickCount64))
            (endPoint, length) = (Nowhere, 0);
        else
            UdpPacket.Add(data.AsSpan(offset), ref length, SealOf(endPoint));
    }

    /// <summary>Takes the seal off a packet, and the ticket off a request; false when they are not those of its sender.</summary>
    private bool TryOpen(IPEndPoint sender, ReadOnlySpan<byte> data, ref int length, out uint shown)
    {
        shown = 0;
        var isRequest = UdpPacket.KindOf(data) == UdpPacketKind.ConnectRequest;
        if (length <= (isRequest ? UdpPacket.MostAdded : AddressSeal.Size))
            return false;

        shown = UdpPacket.Cut(data, ref length);
        return shown == SealOf(sender) && (!isRequest || _seal.IsValid(UdpPacket.Cut(data, ref length), sender));
    }

    private void Notify(IPEndPoint address, uint shown)
    {
        Span<byte> notice = stackalloc byte[UdpPacket.NoticeSize - 1];
        BinaryPrimitives.WriteUInt32LittleEndian(notice, _seal.Of(address));
        BinaryPrimitives.WriteUInt32LittleEndian(notice[4..], _seal.IssueTicket(address));
        BinaryPrimitives.WriteUInt32LittleEndian(notice[8..], shown);
        Manager.SendUnconnectedMessage(notice, address);
    }
}
