using System.Net;
using System.Net.Sockets;
using System.Text;

namespace Engine.Network.Tests.Transport;

/// <summary>A client that writes its UDP packets by hand, so that it can break the protocol's rules.</summary>
internal sealed class Stranger : IDisposable
{
    public const byte Unreliable = 0;

    private const byte Channeled = 1;
    private const byte ConnectRequest = 6;
    private const byte Notice = 9;
    private const byte FirstReliableChannel = 2;
    private const byte Fragmented = 0x80;

    /// <summary>A packet which says that the other end has no such connection.</summary>
    public static readonly byte[] PeerNotFound = [15, 1];

    private readonly Socket _socket = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    private readonly long _time = DateTime.UtcNow.Ticks;
    private byte[] _seal = [1, 2, 3, 4];
    private byte[] _ticket = [5, 6, 7, 8];
    private ushort _sequence;

    public Stranger(ushort server)
    {
        _socket.Connect(new IPEndPoint(IPAddress.Loopback, server));
    }

    /// <summary>A packet that asks for a connection.</summary>
    public static byte[] Request(long time) =>
        [ConnectRequest, 13, 0, 0, 0, .. BitConverter.GetBytes(time), .. new byte[4], 16, 2, .. new byte[15], 8, 0, .. Encoding.UTF8.GetBytes("match-2")];

    /// <summary>Asks for a connection with the seal and the ticket of the server's last notice.</summary>
    public int Knock() => _socket.Send([.. Request(_time), .. _ticket, .. _seal]);

    /// <summary>Reads the server's notice, and uses its seal and ticket from now on.</summary>
    public void Learn()
    {
        var notice = Await();
        Assert.Equal(Notice, notice[0]);
        Assert.Equal(_seal, notice[^4..]);
        (_seal, _ticket) = (notice[1..5], notice[5..9]);
    }

    public void Connect()
    {
        Knock();
        Learn();
        Knock();
    }

    /// <summary>Claims that another stranger's connection, the first one on the server, has moved to this address.</summary>
    /// <param name="owner">The stranger to whom the connection belongs.</param>
    /// <param name="knowsSeal">Whether the claim contains the seal of the owner's address.</param>
    public void Claim(Stranger owner, bool knowsSeal) =>
        Send([PeerNotFound[0], .. BitConverter.GetBytes(owner._time), 0, 1, .. new byte[4], .. knowsSeal ? owner._seal : _seal]);

    public void SendReliable(params byte[] content) => Send([Channeled, .. BitConverter.GetBytes(_sequence++), FirstReliableChannel, .. content]);

    /// <summary>Sends a fragment of a message, which the network library would join with the others.</summary>
    public void SendPiece(ushort message, ushort index, ushort count) =>
        Send([
            Channeled | Fragmented, .. BitConverter.GetBytes(_sequence++), FirstReliableChannel,
            .. BitConverter.GetBytes(message), .. BitConverter.GetBytes(index), .. BitConverter.GetBytes(count), .. new byte[1000]]);

    /// <summary>The next packet; empty if none arrives within 0.1 seconds.</summary>
    public byte[] Receive() => Receive(100);

    /// <summary>The next packet, for which a busy server gets 20 seconds.</summary>
    public byte[] Await() => Receive(20_000);

    public void Dispose() => _socket.Dispose();

    private byte[] Receive(int milliseconds)
    {
        _socket.ReceiveTimeout = milliseconds;
        var buffer = new byte[2048];
        var count = _socket.Receive(buffer, SocketFlags.None, out _);
        return buffer[..count];
    }

    private void Send(byte[] packet) => _socket.Send([.. packet, .. _seal]);
}
