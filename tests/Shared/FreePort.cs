using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Game.Testing;

/// <summary>Finds free ports for the servers of tests, which run in parallel.</summary>
internal static class FreePort
{
    private const int Step = 10;

    /// <summary>
    /// The ports in random order, which take turns. All lie below the range that the system uses for outgoing connections, so that a port stays free while
    /// its server is down. Ten belong together, since some servers use the next ones as well.
    /// </summary>
    private static readonly ConcurrentQueue<Place> Places = new(Enumerable.Range(2000, 1200).Select(static ten => new Place(ten * Step)).Shuffle());

    /// <summary>Returns a port that is free for UDP and TCP, and that other tests will not get soon.</summary>
    public static ushort Find()
    {
        while (true)
        {
            Assert.True(Places.TryDequeue(out var place));
            Places.Enqueue(place);
            try
            {
                place.Claim();
                using var udp = Bind(SocketType.Dgram, place.Port);
                using var tcp = Bind(SocketType.Stream, place.Port);
                return (ushort)place.Port;
            }
            catch (SocketException)
            {
                // Another program uses the port.
            }
        }
    }

    private static Socket Bind(SocketType type, int port)
    {
        var socket = new Socket(AddressFamily.InterNetwork, type, type == SocketType.Dgram ? ProtocolType.Udp : ProtocolType.Tcp);
        try
        {
            socket.Bind(new IPEndPoint(IPAddress.Any, port));
            return socket;
        }
        catch (SocketException)
        {
            socket.Dispose();
            throw;
        }
    }

    private sealed class Place(int port)
    {
        private Socket? _last;

        public int Port => port;

        /// <summary>Occupies the last of the ten ports while this process runs, which tells other test processes to keep away.</summary>
        public void Claim() => _last ??= Bind(SocketType.Dgram, port + Step - 1);
    }
}
