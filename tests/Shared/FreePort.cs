using System.Collections.Concurrent;
using System.Net;
using System.Net.Sockets;

namespace Game.Testing;

/// <summary>Finds ports for the servers of tests, of which many run at the same time.</summary>
internal static class FreePort
{
    private const int Step = 10;

    /// <summary>Those that take turns. All lie below the ports that the system gives to connections, so that nobody takes one while its server is down; some servers take a few behind theirs as well.</summary>
    private static readonly ConcurrentQueue<Place> Places = new(Enumerable.Range(2000, 1200).Select(static ten => new Place(ten * Step)).Shuffle());

    /// <summary>A port that neither UDP nor TCP uses at the moment, and that no other test will be given soon.</summary>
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
                // Somebody else has it.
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

        /// <summary>Takes the last port behind it for as long as this program runs, which keeps away the programs of other tests while a server is down.</summary>
        public void Claim() => _last ??= Bind(SocketType.Dgram, port + Step - 1);
    }
}
