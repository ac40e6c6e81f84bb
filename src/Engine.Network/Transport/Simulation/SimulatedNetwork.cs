namespace Engine.Network;

/// <summary>Connects any number of transports inside one process, on a virtual clock.</summary>
/// <remarks>
/// With the same seed, clock and calls it does the same to every packet, to the bit. Each connection draws its own
/// luck, so one client's traffic does not change another's.
/// </remarks>
/// <param name="clock">Seconds of the virtual clock.</param>
public sealed class SimulatedNetwork(Func<double> clock, int seed, NetworkConditions conditions = default)
{
    private readonly Dictionary<ushort, SimulatedTransport> _servers = [];
    private int _connectionCount;
    private long _packetCount;

    /// <summary>Applies to whatever is sent from now on.</summary>
    public NetworkConditions Conditions { get; set; } = conditions;

    internal double Now => clock();

    internal long PacketCount => _packetCount;

    /// <summary>A transport whose servers can be reached by every other transport of this network.</summary>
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
