namespace Engine.Network;

/// <summary>A protocol and port by which a match server can be reached.</summary>
public readonly record struct ConnectionEndpoint(ConnectionProtocol Protocol, ushort Port)
{
    public override string ToString() => $"{Protocol}:{Port}";
}

/// <summary>A step in a client's search for an endpoint that works, for statistics.</summary>
public readonly record struct ConnectionAnnouncement(string Name, string Address, ConnectionEndpoint Endpoint);

/// <summary>The protocols by which a match server can be reached.</summary>
public enum ConnectionProtocol
{
    NONE = 0,
    UDP = 1,
    TCP = 2,
}
