using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Engine.Network.Tests.Transport;

/// <summary>Simulates a home router between clients and a server: each client gets a port of the router. It loses packets, and the test can forge some.</summary>
internal sealed class Router : IDisposable
{
    private const int HeaderSize = 28;

    private readonly IPEndPoint _server;
    private readonly double _loss;
    private readonly int _longest;
    private readonly Random _random = new(1);
    private readonly Socket _inside = Open();
    private readonly ConcurrentDictionary<EndPoint, Socket> _outside = [];

    /// <param name="server">The server's port.</param>
    /// <param name="loss">The share of lost packets, from 0 to 1.</param>
    /// <param name="mtu">The largest packet in bytes that gets through, including the headers of IP and UDP.</param>
    public Router(ushort server, double loss = 0, int mtu = 1500)
    {
        (_server, _loss, _longest) = (new IPEndPoint(IPAddress.Loopback, server), loss, mtu - HeaderSize);
        Forward(_inside, (packet, client) => Send(_outside.GetOrAdd(client, Connect), packet, _server));
    }

    public ushort Port => (ushort)((IPEndPoint)_inside.LocalEndPoint!).Port;

    /// <summary>Gives the clients new ports, as real routers do after a long silence or a change of the network.</summary>
    public void Renumber() => _outside.Clear();

    /// <summary>Sends the server a packet that seems to come from the client.</summary>
    public void ForgeFromClient(params byte[] packet) => _outside.Values.Single().SendTo(packet, _server);

    /// <summary>Sends the client a packet that seems to come from the server.</summary>
    public void ForgeFromServer(params byte[] packet) => _inside.SendTo(packet, _outside.Keys.Single());

    public void Dispose()
    {
        _inside.Dispose();
        foreach (var socket in _outside.Values)
            socket.Dispose();
    }

    private static Socket Open()
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Loopback, 0));
        return socket;
    }

    /// <summary>Forwards packets on its own thread: on a busy machine, a thread of the pool might start too late for the whole connection.</summary>
    private static void Forward(Socket from, Action<ReadOnlyMemory<byte>, EndPoint> send) => new Thread(() => Run(from, send)) { IsBackground = true }.Start();

    private static void Run(Socket from, Action<ReadOnlyMemory<byte>, EndPoint> send)
    {
        var buffer = new byte[2048];
        while (true)
        {
            try
            {
                var sender = from.LocalEndPoint!;
                var length = from.ReceiveFrom(buffer, ref sender);
                send(buffer.AsMemory(0, length), sender);
            }
            catch (SocketException)
            {
                // There was no socket at the other end.
            }
            catch (ObjectDisposedException)
            {
                return;
            }
        }
    }

    private Socket Connect(EndPoint client)
    {
        var socket = Open();
        Forward(socket, (packet, _) => Send(_inside, packet, client));
        return socket;
    }

    private void Send(Socket socket, ReadOnlyMemory<byte> packet, EndPoint to)
    {
        bool isLost;
        lock (_random)
            isLost = _random.NextDouble() < _loss || packet.Length > _longest;

        if (!isLost)
            socket.SendTo(packet.Span, to);
    }
}
