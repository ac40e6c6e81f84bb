namespace Engine.Network;

/// <summary>Carries a client's messages to one server and back.</summary>
/// <remarks>
/// Called on the main thread; events are raised there too, inside <see cref="ITransportSide.Poll"/>. Data handed to an
/// event is valid only during it. After <see cref="ClientDisconnect"/> nothing more is heard of that connection.
/// </remarks>
public interface IClientTransport : ITransportSide
{
    /// <summary>The connection stands and messages can be sent.</summary>
    event Action? OnClientConnected;

    /// <summary>A message arrived: its channel and its bytes.</summary>
    event Action<int, ArraySegment<byte>>? OnClientDataReceived;

    /// <summary>No connection came about; this attempt is over.</summary>
    event Action<Exception>? OnClientError;

    /// <summary>A connection that stood was lost or was ended by the server.</summary>
    event Action? OnClientDisconnected;

    bool ClientConnected { get; }

    /// <summary>Round-trip time in milliseconds, 0 while unknown.</summary>
    int ClientRtt { get; }

    /// <summary>Recently lost packets in percent.</summary>
    int ClientLoss { get; }

    void ClientConnect(string address, ushort port);

    /// <summary>Queues a message; false when there is no connection or the message is empty or too large.</summary>
    bool ClientSend(int channelId, ReadOnlySpan<byte> data);

    /// <summary>Ends the connection or the attempt at once; what was just sent may be lost.</summary>
    void ClientDisconnect();
}
