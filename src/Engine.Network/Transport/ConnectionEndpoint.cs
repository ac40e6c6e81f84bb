namespace Engine.Network;

/// <summary>One way to reach a match server's host.</summary>
public readonly record struct ConnectionEndpoint(ConnectionProtocol Protocol, ushort Port)
{
    public override string ToString() => $"{Protocol}:{Port}";
}
