using System.Net.Sockets;

namespace Game.Account.Connection;

/// <summary>The sockets of connections that last for a whole session.</summary>
public static class ConnectionSockets
{
    public const int Port = 3051;

    /// <summary>Where the clan chat is, unless somebody says otherwise.</summary>
    public const int ChatPort = 8883;

    private const int SecondsBeforeProbes = 20;
    private const int SecondsBetweenProbes = 5;
    private const int Probes = 4;

    /// <summary>TCP_MAXSEG of Linux, and what is left of the 1280 bytes that every line of the world has to carry.</summary>
    private const int LongestSegmentOption = 2;
    private const int LongestSegment = 1220;

    /// <summary>TCP_USER_TIMEOUT of Linux, in milliseconds.</summary>
    private const int LongestSilenceOption = 18;

    /// <summary>Lets whoever connects here exchange packets that also fit through tunnels. Some swallow longer ones and say nothing, and no login would be answered.</summary>
    public static void LimitPackets(Socket listener)
    {
        if (OperatingSystem.IsLinux())
            listener.SetRawSocketOption((int)SocketOptionLevel.Tcp, LongestSegmentOption, BitConverter.GetBytes(LongestSegment));
    }

    /// <summary>Lets a socket send at once, and notice when the other side has vanished without a word, as phones do.</summary>
    /// <remarks>Linux probes only while nothing is on its way. What is, it would send again and again for a quarter of an hour.</remarks>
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
