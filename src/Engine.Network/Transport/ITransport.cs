namespace Engine.Network;

/// <summary>Carries messages between match clients and a match server, in either role or in both at once.</summary>
public interface ITransport : IClientTransport, IServerTransport
{
    /// <summary>Connects through the first of the endpoints that works.</summary>
    void ClientConnect(string address, IReadOnlyList<ConnectionEndpoint> availablePorts);

    /// <summary>The largest message that the channel takes.</summary>
    int GetMaxPacketSize(int channelId);
}
