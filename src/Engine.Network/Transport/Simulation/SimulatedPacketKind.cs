namespace Engine.Network;

/// <summary>What a <see cref="SimulatedPacket"/> does on arrival.</summary>
internal enum SimulatedPacketKind
{
    Connect,
    Accept,
    Refuse,
    Data,
    Close,
}
