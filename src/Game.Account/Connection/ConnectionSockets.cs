using System.Net.Sockets;

namespace Game.Account.Connection;

/// <summary>Configures the sockets of connections that last for a whole session.</summary>
public static class ConnectionSockets
{
    public const int Port = 3051;

    /// <summary>The default port of the clan chat.</summary>
    public const int ChatPort = 8883;

    private const int SecondsBeforeProbes = 20;
    private const int SecondsBetweenProbes = 5;
    private const int Probes = 4;

    /// <summary>Linux's TCP_MAXSEG. Every IPv6 network carries packets of 1280 bytes, which leaves 1220 without the headers.</summary>
    private const int LongestSegmentOption = 2;
    private const int LongestSegment = 1220;

    /// <summary>TCP_USER_TIMEOUT of Linux, in milliseconds.</summary>
    private const int LongestSilenceOption = 18;

    /// <summary>Limits the packets of accepted connections to a size that fits through tunnels.
    /// Some tunnels silently drop longer ones, so that a login would never be answered.</summary>
    public static void LimitPackets(Socket listener)
    {
        if (OperatingSystem.IsLinux())
            listener.SetRawSocketOption((int)SocketOptionLevel.Tcp, LongestSegmentOption, BitConverter.GetBytes(LongestSegment));
    }

    /// <summary>Makes a socket send without delay, and detect when the other
    /// side has vanished without closing the connection, as phones do.</summary>
    /// <remarks>Linux sends keep-alive probes only while no data is waiting. Unconfirmed
    /// data would be resent for a quarter of an hour, hence the user timeout.</remarks>
    public static void Prepare(Socket socket)
    {
        socket.NoDelay = true;
        socket.SetSocketOption(SocketOptionLevel.Socket, SocketOptionName.KeepAlive, true);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveTime, SecondsBeforeProbes);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveInterval, SecondsBetweenProbes);
        socket.SetSocketOption(SocketOptionLevel.Tcp, SocketOptionName.TcpKeepAliveRetryCount, Probes);
        if (OperatingSystem.IsLinux())
            socket.SetRawSocketOption((int)SocketOptionLevel.Tcp, LongestSilenceOption, BitConverter.GetBytes(1000 * (SecondsBeforeProbes + Probes * SecondsBetweenProbes)));
    }
}
