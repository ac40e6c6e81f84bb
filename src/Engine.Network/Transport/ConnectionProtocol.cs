namespace Engine.Network;

/// <summary>How a match server can be reached.</summary>
public enum ConnectionProtocol
{
    NONE = 0,
    UDP = 1,
    TCP = 2,
}
