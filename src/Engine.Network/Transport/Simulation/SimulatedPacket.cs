namespace Engine.Network;

/// <summary>Something on its way to one end of a connection.</summary>
internal readonly record struct SimulatedPacket(
    SimulatedConnection Connection,
    SimulatedPacketKind Kind,
    bool IsForServer,
    int ChannelId = 0,
    ArraySegment<byte> Data = default);

/// <summary>What a <see cref="SimulatedPacket"/> does on arrival.</summary>
internal enum SimulatedPacketKind
{
    Connect,
    Accept,
    Refuse,
    Data,
    Close,
}

/// <summary>When a packet arrives; of two at the same moment the one sent first.</summary>
internal readonly record struct SimulatedArrival(double Time, long Number) : IComparable<SimulatedArrival>
{
    public int CompareTo(SimulatedArrival other) =>
        Time < other.Time ? -1 : Time > other.Time ? 1 : Number.CompareTo(other.Number);
}

/// <summary>One client's connection, as both ends hold it.</summary>
/// <param name="Server">Absent where nobody listened on the port.</param>
internal sealed record SimulatedConnection(
    int Id,
    SimulatedTransport Client,
    SimulatedTransport? Server,
    SimulatedLane ToServer,
    SimulatedLane ToClient);
