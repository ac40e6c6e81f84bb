namespace Engine.Network;

/// <summary>Carries messages between match clients and a match server, in either role or in both at once.</summary>
public interface ITransport : IClientTransport, IServerTransport, IDisposable
{
    /// <summary>Raises the events of everything that arrived since the last call.</summary>
    void Poll();

    /// <summary>Sends now what has been queued; call it once after the messages of a tick or frame.</summary>
    void Flush();

    /// <summary>The largest message that the channel takes.</summary>
    int GetMaxPacketSize(int channelId);
}
