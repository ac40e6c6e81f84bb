/*
 * Hands outgoing messages to the transport and reports its result; disconnecting goes through the
 * client's callback, so that NetworkClient clears its own state as well.
 */
namespace Engine.Network;

/// <summary>The client's connection to a server through its transport.</summary>
internal sealed class ServerConnection(IClientTransport transport, string address, Action disconnect) : NetworkConnection
{
    public override string Address => address;

    private protected override bool IsToServer => true;

    public override void Disconnect() => disconnect();

    private protected override bool Carry(int channel, ArraySegment<byte> message) => transport.ClientSend(channel, message);
}
