using Game.Account.Routes;

namespace Game.Match.Hosting;

/// <summary>Sends a match server's requests to the metagame servers.</summary>
/// <remarks>Each request ends within a timeout and without the main thread, which may be blocked while it waits for the answer.</remarks>
public interface IClusterServerInterface : IRequestSender
{
    void AddServer(string serverId);

    void RemoveServer(string serverId);

    /// <summary>Called once, as soon as a metagame server is known.</summary>
    Action Ready { set; }

    /// <summary>Identifies the connection. The metagame forgets this server's reports when it changes; null if the bus cannot tell.</summary>
    object? Connection => null;
}
