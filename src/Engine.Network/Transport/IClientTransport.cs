namespace Engine.Network;

/// <summary>The client's side of a transport: exchanges messages with one server.</summary>
/// <remarks>
/// Call it on the main thread; events are raised there too, inside <see cref="ITransportSide.Poll"/>. The data of an event is valid
/// only during the event. After <see cref="ClientDisconnect"/>, no further events are raised for that connection.
/// </remarks>
public interface IClientTransport : ITransportSide
{
    /// <summary>Raised when the connection is established and messages can be sent.</summary>
    event Action? OnClientConnected;

    /// <summary>Raised for a received message, with its channel and its bytes.</summary>
    event Action<int, ArraySegment<byte>>? OnClientDataReceived;

    /// <summary>Raised when the attempt to connect has failed.</summary>
    event Action<Exception>? OnClientError;

    /// <summary>Raised when an established connection is lost or ended by the server.</summary>
    event Action? OnClientDisconnected;

    bool ClientConnected { get; }

    /// <summary>Round-trip time in milliseconds, 0 while unknown.</summary>
    int ClientRtt { get; }

    /// <summary>Recent packet loss in percent.</summary>
    int ClientLoss { get; }

    void ClientConnect(string address, ushort port);

    /// <summary>Queues a message; false when there is no connection or the message is empty or too large.</summary>
    bool ClientSend(int channelId, ReadOnlySpan<byte> data);

    /// <summary>Ends the connection or the attempt at once; messages that were just sent may be lost.</summary>
    void ClientDisconnect();
}
