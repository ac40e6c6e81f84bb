using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Game.Testing;

/// <summary>Finds ports for the servers of tests, of which many run at the same time.</summary>
internal static class FreePort
{
    private const int Step = 10;

    /// <summary>Those that take turns. All lie below the ports that the system gives to connections, so that nobody takes one while its server is down; some servers take a few behind theirs as well.</summary>
    private static readonly ConcurrentQueue<int> Ports = new(Enumerable.Range(2000, 1200).Select(static ten => ten * Step).Shuffle());

    /// <summary>The last socket behind each port that was given out: as long as this program runs, no other takes that port, though its server may be down.</summary>
    private static readonly ConcurrentDictionary<int, Socket> Claims = [];

    /// <summary>A port that neither UDP nor TCP uses at the moment, and that no other test will be given soon.</summary>
    public static ushort Find()
    {
        while (true)
        {
            Assert.True(Ports.TryDequeue(out var port));
            Ports.Enqueue(port);
            using var udp = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            using var tcp = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            try
            {
                Claims.GetOrAdd(port, Claim);
                udp.Bind(new IPEndPoint(IPAddress.Any, port));
                tcp.Bind(new IPEndPoint(IPAddress.Any, port));
                return (ushort)port;
            }
            catch (SocketException)
            {
                // Somebody else has it.
            }
        }
    }

    private static Socket Claim(int port)
    {
        var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Bind(new IPEndPoint(IPAddress.Any, port + Step - 1));
        return socket;
    }
}
