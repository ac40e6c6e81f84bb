namespace Engine.Network;

/// <summary>A transport over UDP, which is preferred wherever the network allows it.</summary>
/// <param name="hasThreads">False for a program with many clients: all work then happens in Poll and Flush.</param>
public sealed class UdpTransport(bool hasThreads = true)
    : ProtocolTransport(ConnectionProtocol.UDP, new UdpClientTransport(hasThreads), new UdpServerTransport());
