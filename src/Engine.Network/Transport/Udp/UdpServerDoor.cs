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

    /// <summary>A client goes on at another address.</summary>
    public void Reseal(NetPeer peer)
    {
        if (peer.Tag is UdpPeer known)
            known.Seal = _seal.Of(peer);
    }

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

    /// <summary>Takes off a packet what follows it; false when that is not its sender's.</summary>
    private bool TryOpen(IPEndPoint sender, Span<byte> data, ref int length, out uint shown)
    {
        shown = 0;
        var kind = UdpPacket.KindOf(data);
        var showsMore = kind is UdpPacketKind.ConnectRequest or UdpPacketKind.PeerNotFound;
        if (length <= (showsMore ? UdpPacket.MostAdded : AddressSeal.Size))
            return false;

        shown = UdpPacket.Cut(data, ref length);
        if (shown != SealOf(sender))
            return false;

        if (!showsMore)
            return true;

        var proof = UdpPacket.Cut(data, ref length);
        if (kind == UdpPacketKind.ConnectRequest)
            return _seal.IsValid(proof, sender);

        // Who claims a connection that is not his hears from the library that there is none, as he would after a restart.
        if (UdpPacket.IsMove(data[..length], out var moved) && !(Manager.GetPeerById(moved) is NetPeer { Tag: UdpPeer peer } && peer.Seal == proof))
            UdpPacket.Disclaim(data[..length]);

        return true;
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
