namespace Engine.Network;

/// <summary>The server's side of a transport: exchanges messages with its clients.</summary>
/// <remarks>
/// Call it on the main thread; events are raised there too, inside <see cref="ITransportSide.Poll"/>. The data of an event is valid
/// only during the event. For every connection that was reported, its end is reported too, except after <see cref="ServerStop"/>,
/// which ends all events.
/// </remarks>
public interface IServerTransport : ITransportSide
{
    /// <summary>Raised when a client has connected, with its connection id, which is never 0 and never reused.</summary>
    event Action<int>? OnServerConnected;

    /// <summary>Raised for a received message, with connection id, channel and bytes.</summary>
    event Action<int, int, ArraySegment<byte>>? OnServerDataReceived;

    /// <summary>Raised for an error on a connection; if it was fatal, <see cref="OnServerDisconnected"/> follows.</summary>
    event Action<int, Exception>? OnServerError;

    /// <summary>Raised when a connection has ended for any reason.</summary>
    event Action<int>? OnServerDisconnected;

    bool ServerActive { get; }

    /// <summary>Starts to listen; false when the port is not available.</summary>
    /// <param name="isLoopback">Whether only programs on this machine can connect.</param>
    bool ServerStart(int maxConnections, ushort port, bool isLoopback = false);

    /// <summary>Queues a message; false when the connection is gone or the message is empty or too large.</summary>
    bool ServerSend(int connectionId, int channelId, ReadOnlySpan<byte> data);

    /// <summary>Ends one connection after everything sent to it; false when it has already ended.</summary>
    bool ServerDisconnect(int connectionId);

    string ServerGetClientAddress(int connectionId);

    /// <summary>Ends all connections and stops listening.</summary>
    /// <param name="graceful">Whether to deliver everything sent before and to notify the clients, instead of closing at once.</param>
    void ServerStop(bool graceful = true);
}
