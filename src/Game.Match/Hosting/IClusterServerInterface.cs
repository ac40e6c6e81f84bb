using Game.Account.Routes;

namespace Game.Match.Hosting;

/// <summary>Reaches the metagame servers from a match server.</summary>
/// <remarks>Each request ends, in time and without the main thread, which may be waiting for it.</remarks>
public interface IClusterServerInterface : IRequestSender
{
    void AddServer(string serverId);

    void RemoveServer(string serverId);

    /// <summary>Runs once as soon as a server is known.</summary>
    Action Ready { set; }

    /// <summary>As long as it is the same, the metagame remembers what it was told; none when nobody knows.</summary>
    object? Connection => null;
}
