namespace Engine.Network;

/// <summary>One client's connection, as both ends hold it.</summary>
/// <param name="Server">Absent where nobody listened on the port.</param>
internal sealed record SimulatedConnection(
    int Id,
    SimulatedTransport Client,
    SimulatedTransport? Server,
    SimulatedLane ToServer,
    SimulatedLane ToClient);
