namespace Engine.Network;

/// <summary>A transport inside one process, without sockets.</summary>
public static class LocalTransport
{
    /// <summary>Creates a transport whose client connects to its own server; messages arrive with the next poll.</summary>
    public static ITransport Create() => new SimulatedNetwork(static () => 0, seed: 0).CreateTransport();
}
