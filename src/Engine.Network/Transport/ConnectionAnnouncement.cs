namespace Engine.Network;

/// <summary>A step of a client's search for an endpoint that works, for whoever keeps count.</summary>
public readonly record struct ConnectionAnnouncement(string Name, string Address, ConnectionEndpoint Endpoint);
