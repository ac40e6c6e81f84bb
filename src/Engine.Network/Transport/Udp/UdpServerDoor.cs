using System.Buffers.Binary;
using System.Net;
using LiteNetLib;
using LiteNetLib.Layers;

namespace Engine.Network;

/// <summary>
/// Filters packets between the socket and the network library: accepts only those with their sender's seal, and sends only to clients that
/// still receive packets.
/// </summary>
internal sealed class UdpServerDoor() : PacketLayerBase(UdpPacket.MostAdded)
{
    /// <summary>
    /// The destination of packets that must not be sent, because the library cannot drop them at this point: the discard port of this
    /// machine.
    /// </summary>
    private static readonly IPEndPoint Nowhere = new(IPAddress.Loopback, 9);

    private readonly AddressSeal _seal = new();
    private volatile bool _isAccepting;

    /// <summary>Sends the notices about wrong seals.</summary>
    public NetManager Manager { private get; set; } = null!;

    /// <summary>The seal of an address; for a connected client it is stored and need not be computed.</summary>
    public uint SealOf(IPEndPoint address) => address is NetPeer { Tag: UdpPeer peer } ? peer.Seal : _seal.Of(address);

    /// <summary>Updates the stored seal of a client whose address has changed.</summary>
    public void Reseal(NetPeer peer)
    {
        if (peer.Tag is UdpPeer known)
            known.Seal = _seal.Of(peer);
    }

    /// <summary>
    /// Accepts a connection request. Until the library has added the connection, it would answer further packets of the client with
    /// "unknown peer".
    /// </summary>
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

            // The notice must not be longer than the packet, because the server could otherwise be used to amplify attacks on a forged address.
            if (received >= UdpPacket.NoticeSize)
                Notify(endPoint, shown);
        }
        else if (endPoint is not NetPeer peer)
        {
            // Early packets of a client that is just being accepted are dropped; the client repeats them.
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

    /// <summary>Removes the seal, and a ticket or earlier seal, from a packet; false when they do not match the sender.</summary>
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

        // A client that tries to continue the connection of another one gets the library's answer for an unknown connection, as after a
        // restart of the server.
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
