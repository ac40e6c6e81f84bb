namespace Engine.Network;

/// <summary>Something on its way to one end of a connection.</summary>
internal readonly record struct SimulatedPacket(
    SimulatedConnection Connection,
    SimulatedPacketKind Kind,
    bool IsForServer,
    int ChannelId = 0,
    ArraySegment<byte> Data = default);
