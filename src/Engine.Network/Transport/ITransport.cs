namespace Engine.Network;

/// <summary>Exchanges messages between match clients and a match server, as client, as server, or as both.</summary>
public interface ITransport : IClientTransport, IServerTransport
{
    /// <summary>Connects through the first of the endpoints that works.</summary>
    void ClientConnect(string address, IReadOnlyList<ConnectionEndpoint> availablePorts);

    /// <summary>
    /// The maximum size of a message from a server on the channel; clients may send at most <see cref="TransportLimits.MessageToServer"/>.
    /// </summary>
    int GetMaxPacketSize(int channelId);
}

/// <summary>Common methods of the client's and the server's side of a transport.</summary>
public interface ITransportSide : IDisposable
{
    /// <summary>Raises the events for everything that has arrived since the last call.</summary>
    void Poll();

    /// <summary>Sends all queued messages; call it once after those of a tick or frame.</summary>
    void Flush();
}
