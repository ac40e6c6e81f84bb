namespace Engine.Network;

/// <summary>Carries the match over UDP; what a player should get wherever the network lets it through.</summary>
/// <param name="hasThreads">False for one client of many in a program: everything happens while it is polled and flushed.</param>
public sealed class UdpTransport(bool hasThreads = true)
    : ProtocolTransport(ConnectionProtocol.UDP, new UdpClientTransport(hasThreads), new UdpServerTransport());
