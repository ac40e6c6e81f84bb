namespace Engine.Network;

/// <summary>A simulated network that connects any number of transports inside one process, on a virtual clock.</summary>
/// <remarks>
/// Deterministic: the same seed, clock and calls give exactly the same result for every packet. Each connection has its own random
/// numbers, so that one client's traffic does not change another's.
/// </remarks>
/// <param name="clock">The virtual clock in seconds.</param>
public sealed class SimulatedNetwork(Func<double> clock, int seed, NetworkConditions conditions = default)
{
    private readonly Dictionary<ushort, SimulatedTransport> _servers = [];
    private int _connectionCount;
    private long _packetCount;

    /// <summary>The conditions for all packets that are sent from now on.</summary>
    public NetworkConditions Conditions { get; set; } = conditions;

    internal double Now => clock();

    internal long PacketCount => _packetCount;

    /// <summary>Creates a transport whose server can be reached by all other transports of this network.</summary>
    public ITransport CreateTransport() => new SimulatedTransport(this);

    internal long NextPacket() => _packetCount++;

    internal SimulatedConnection Connect(SimulatedTransport client, ushort port)
    {
        _servers.TryGetValue(port, out var server);
        var laneSeed = unchecked(seed * 486187739 + ++_connectionCount * 2);
        return new SimulatedConnection(
            _connectionCount,
            client,
            server,
            new SimulatedLane(this, laneSeed),
            new SimulatedLane(this, laneSeed + 1));
    }

    internal bool Listen(SimulatedTransport server, ushort port) => _servers.TryAdd(port, server);

    internal void StopListening(ushort port) => _servers.Remove(port);
}
