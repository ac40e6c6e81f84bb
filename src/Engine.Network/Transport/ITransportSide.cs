namespace Engine.Network;

/// <summary>What the client's and the server's side of a transport have in common.</summary>
public interface ITransportSide : IDisposable
{
    /// <summary>Raises the events of everything that arrived since the last call.</summary>
    void Poll();

    /// <summary>Sends now what has been queued; call it once after the messages of a tick or frame.</summary>
    void Flush();
}
