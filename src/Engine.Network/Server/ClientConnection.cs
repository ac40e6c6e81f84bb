/*
 * Ties a connection to one client id of a transport, to which it passes messages and the request
 * to disconnect.
 */
namespace Engine.Network;

/// <summary>The server's connection to a client through its transport.</summary>
internal sealed class ClientConnection : NetworkConnection
{
    private readonly IServerTransport _transport;

    public ClientConnection(IServerTransport transport, int id)
    {
        _transport = transport;
        Id = id;
        Address = transport.ServerGetClientAddress(id);
        // Derived from Address, which must be set before; admission groups clients that are not
        // admitted by it.
        Origin = Strangers.GetOrigin(Address);
    }

    public override string Address { get; }

    public override string Origin { get; }

    public override void Disconnect() => _transport.ServerDisconnect(Id);

    private protected override bool Carry(int channel, ArraySegment<byte> message) => _transport.ServerSend(Id, channel, message);
}
