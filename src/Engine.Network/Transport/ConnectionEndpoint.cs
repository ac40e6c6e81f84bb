namespace Engine.Network;

/// <summary>One way to reach a match server's host.</summary>
public readonly record struct ConnectionEndpoint(ConnectionProtocol Protocol, ushort Port)
{
    public override string ToString() => $"{Protocol}:{Port}";
}

/// <summary>A step of a client's search for an endpoint that works, for whoever keeps count.</summary>
public readonly record struct ConnectionAnnouncement(string Name, string Address, ConnectionEndpoint Endpoint);

/// <summary>How a match server can be reached.</summary>
public enum ConnectionProtocol
{
    NONE = 0,
    UDP = 1,
    TCP = 2,
}
