namespace Engine.Network;

/// <summary>Carries messages between match clients and a match server, in either role or in both at once.</summary>
public interface ITransport : IClientTransport, IServerTransport
{
    /// <summary>Connects through the first of the endpoints that works.</summary>
    void ClientConnect(string address, IReadOnlyList<ConnectionEndpoint> availablePorts);

    /// <summary>The largest message that the channel takes from a server; clients send at most <see cref="TransportLimits.MessageToServer"/>.</summary>
    int GetMaxPacketSize(int channelId);
}

/// <summary>What the client's and the server's side of a transport have in common.</summary>
public interface ITransportSide : IDisposable
{
    /// <summary>Raises the events of everything that arrived since the last call.</summary>
    void Poll();

    /// <summary>Sends now what has been queued; call it once after the messages of a tick or frame.</summary>
    void Flush();
}
