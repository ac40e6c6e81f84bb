namespace Engine.Network;

/// <summary>Carries the match over TCP, for networks that block UDP; every channel is reliable there.</summary>
public sealed class TcpTransport()
    : ProtocolTransport(ConnectionProtocol.TCP, new TcpClientTransport(), new TcpServerTransport());
