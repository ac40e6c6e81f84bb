using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Game.Testing;

/// <summary>Finds ports for the servers of tests, of which many run at the same time.</summary>
internal static class FreePort
{
    /// <summary>Those that take turns. All lie below the ports that the system gives to connections, so that nobody takes one while its server is down; some servers take a few behind theirs as well.</summary>
    private static readonly ConcurrentQueue<int> Ports = new(Enumerable.Range(2000, 1200).Select(static ten => ten * 10).Shuffle());

    /// <summary>A port that neither UDP nor TCP uses at the moment, and that no other test of this program will be given soon.</summary>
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
}
