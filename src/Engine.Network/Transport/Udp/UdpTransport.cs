namespace Engine.Network;

/// <summary>Carries the match over UDP; what a player should get wherever the network lets it through.</summary>
public sealed class UdpTransport()
    : ProtocolTransport(ConnectionProtocol.UDP, new UdpClientTransport(), new UdpServerTransport());
