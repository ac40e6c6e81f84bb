namespace Engine.Network;

/// <summary>A transport over TCP, for networks that block UDP; all of its channels are reliable.</summary>
public sealed class TcpTransport()
    : ProtocolTransport(ConnectionProtocol.TCP, new TcpClientTransport(), new TcpServerTransport());
