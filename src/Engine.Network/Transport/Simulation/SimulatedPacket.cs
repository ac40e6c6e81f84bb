namespace Engine.Network;

/// <summary>A packet on its way to one end of a simulated connection.</summary>
internal readonly record struct SimulatedPacket(
    SimulatedConnection Connection,
    SimulatedPacketKind Kind,
    bool IsForServer,
    int ChannelId = 0,
    ArraySegment<byte> Data = default);

/// <summary>The effect of a <see cref="SimulatedPacket"/> on its arrival.</summary>
internal enum SimulatedPacketKind
{
    Connect,
    Accept,
    Refuse,
    Data,
    Close,
}

/// <summary>The arrival time of a packet; packets with the same time arrive in the order in which they were sent.</summary>
internal readonly record struct SimulatedArrival(double Time, long Number) : IComparable<SimulatedArrival>
{
    public int CompareTo(SimulatedArrival other) =>
        Time < other.Time ? -1 : Time > other.Time ? 1 : Number.CompareTo(other.Number);
}

/// <summary>One client's connection, shared by both ends.</summary>
/// <param name="Server">The server; null if none listened on the port.</param>
internal sealed record SimulatedConnection(
    int Id,
    SimulatedTransport Client,
    SimulatedTransport? Server,
    SimulatedLane ToServer,
    SimulatedLane ToClient);
