namespace Engine.Network;

/// <summary>The transport of a match that one process plays against itself, without sockets.</summary>
public static class LocalTransport
{
    /// <summary>A transport whose client connects to its own server; whatever is sent arrives with the next poll.</summary>
    public static ITransport Create() => new SimulatedNetwork(static () => 0, seed: 0).CreateTransport();
}
