namespace Engine.Network;

/// <summary>Carries a server's messages to its clients and back.</summary>
/// <remarks>
/// Called on the main thread; events are raised there too, inside <see cref="ITransportSide.Poll"/>. Data handed to an
/// event is valid only during it. Every connection that was announced is also reported as ended, except by
/// <see cref="ServerStop"/>, after which nothing more is heard.
/// </remarks>
public interface IServerTransport : ITransportSide
{
    /// <summary>A client connected: its connection id, which is never 0 and not used again.</summary>
    event Action<int>? OnServerConnected;

    /// <summary>A message arrived: connection id, channel and bytes.</summary>
    event Action<int, int, ArraySegment<byte>>? OnServerDataReceived;

    /// <summary>Something went wrong on a connection; if it was fatal, <see cref="OnServerDisconnected"/> follows.</summary>
    event Action<int, Exception>? OnServerError;

    /// <summary>A connection ended, whoever ended it.</summary>
    event Action<int>? OnServerDisconnected;

    bool ServerActive { get; }

    /// <summary>Starts to listen; false when the port cannot be had.</summary>
    /// <param name="isLoopback">Only programs of this machine can connect.</param>
    bool ServerStart(int maxConnections, ushort port, bool isLoopback = false);

    /// <summary>Queues a message; false when the connection is gone or the message is empty or too large.</summary>
    bool ServerSend(int connectionId, int channelId, ReadOnlySpan<byte> data);

    /// <summary>Ends one connection after what was sent to it; false when it is gone already.</summary>
    bool ServerDisconnect(int connectionId);

    string ServerGetClientAddress(int connectionId);

    /// <summary>Ends all connections and stops listening.</summary>
    /// <param name="graceful">Deliver what was sent and tell the clients; otherwise drop everything at once.</param>
    void ServerStop(bool graceful = true);
}
