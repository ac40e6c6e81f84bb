using System.Net;
using System.Net.Sockets;

namespace Game.Testing;

/// <summary>Finds ports for the servers of tests, of which many run at the same time.</summary>
internal static class FreePort
{
    /// <summary>A port that neither UDP nor TCP uses at the moment.</summary>
    public static ushort Find()
    {
        while (true)
        {
            using var udp = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
            using var tcp = new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp);
            udp.Bind(new IPEndPoint(IPAddress.Any, 0));
            try
            {
                tcp.Bind(udp.LocalEndPoint!);
                return (ushort)((IPEndPoint)udp.LocalEndPoint!).Port;
            }
            catch (SocketException)
            {
                // Taken for TCP; another one will be free for both.
            }
        }
    }
}
