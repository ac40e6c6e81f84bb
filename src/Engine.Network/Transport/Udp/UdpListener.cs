using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Engine.Network;

/// <summary>Empty handlers for events of the network library that neither side of the UDP transport needs.</summary>
internal abstract class UdpListener : INetEventListener
{
    public virtual void OnConnectionRequest(ConnectionRequest request) => request.Reject();

    public virtual void OnPeerConnected(NetPeer peer)
    {
    }

    public abstract void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo);

    public abstract void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod);

    public virtual void OnPeerAddressChanged(NetPeer peer, IPEndPoint previousAddress)
    {
    }

    public virtual void OnNetworkLatencyUpdate(NetPeer peer, int latency)
    {
    }

    /// <summary>
    /// Ignored: a socket error does not belong to a connection, and a connection that fails because of it is reported as lost.
    /// </summary>
    public void OnNetworkError(IPEndPoint endPoint, SocketError socketError)
    {
    }

    public void OnNetworkReceiveUnconnected(IPEndPoint remoteEndPoint, NetPacketReader reader, UnconnectedMessageType messageType)
    {
    }

    protected static ArraySegment<byte> Packet(NetPacketReader reader) =>
        new(reader.RawData, reader.UserDataOffset, reader.UserDataSize);
}
