using Google.Protobuf;

namespace Game.Match.Hosting;

/// <summary>Reaches the metagame servers from a match server.</summary>
public interface IClusterServerInterface
{
    void AddServer(string serverId);

    void RemoveServer(string serverId);

    /// <summary>Runs once as soon as a server is known.</summary>
    Action Ready { set; }

    /// <summary>Calls one of the servers.</summary>
    /// <remarks>
    /// The task always ends, in time and without the main thread, which may be waiting for it.
    /// </remarks>
    Task<T> RPC<T>(Route route, IMessage args) where T : IMessage<T>, new();
}
