/*
 * Joins a client half and a server half of one protocol into a single transport, mostly by passing
 * calls on. Event handlers are attached to the halves themselves, so events reach subscribers
 * without a detour through this class. Its own work is small: it picks an endpoint by protocol,
 * answers the message size, and drives both halves together in Poll, Flush and Dispose.
 */
namespace Engine.Network;

/// <summary>Combines the client's and the server's side of one protocol into a transport.</summary>
public abstract class ProtocolTransport : ITransport
{
    private readonly ConnectionProtocol _protocol;
    private readonly IClientTransport _client;
    private readonly IServerTransport _server;

    /// <summary>
    /// Takes ownership of both halves, since Dispose disposes them. Only subclasses in this
    /// assembly can call it.
    /// </summary>
    private protected ProtocolTransport(ConnectionProtocol protocol, IClientTransport client, IServerTransport server)
    {
        _protocol = protocol;
        _client = client;
        _server = server;
    }

    /// <summary>
    /// The accessors hand the handler to the client half and store nothing here, so removing it
    /// needs the same delegate. The other events work alike with their own half.
    /// </summary>
    public event Action? OnClientConnected
    {
        add => _client.OnClientConnected += value;
        remove => _client.OnClientConnected -= value;
    }

    public event Action<int, ArraySegment<byte>>? OnClientDataReceived
    {
        add => _client.OnClientDataReceived += value;
        remove => _client.OnClientDataReceived -= value;
    }

    public event Action<Exception>? OnClientError
    {
        add => _client.OnClientError += value;
        remove => _client.OnClientError -= value;
    }

    public event Action? OnClientDisconnected
    {
        add => _client.OnClientDisconnected += value;
        remove => _client.OnClientDisconnected -= value;
    }

    public event Action<int>? OnServerConnected
    {
        add => _server.OnServerConnected += value;
        remove => _server.OnServerConnected -= value;
    }

    public event Action<int, int, ArraySegment<byte>>? OnServerDataReceived
    {
        add => _server.OnServerDataReceived += value;
        remove => _server.OnServerDataReceived -= value;
    }

    public event Action<int, Exception>? OnServerError
    {
        add => _server.OnServerError += value;
        remove => _server.OnServerError -= value;
    }

    public event Action<int>? OnServerDisconnected
    {
        add => _server.OnServerDisconnected += value;
        remove => _server.OnServerDisconnected -= value;
    }

    public bool ClientConnected => _client.ClientConnected;

    public int ClientRtt => _client.ClientRtt;

    public int ClientLoss => _client.ClientLoss;

    public bool ServerActive => _server.ServerActive;

    /// <summary>
    /// Asks neither half, because the limit depends on the channel alone and holds with or without
    /// a connection.
    /// </summary>
    public int GetMaxPacketSize(int channelId) => TransportLimits.MessageSize(channelId);

    public void ClientConnect(string address, ushort port) => _client.ClientConnect(address, port);

    /// <summary>Connects through the first endpoint of this protocol; does nothing when there is none.</summary>
    public void ClientConnect(string address, IReadOnlyList<ConnectionEndpoint> availablePorts)
    {
        // With another protocol on port 7000 and this one on 7001 and 7002, the loop skips 7000
        // and connects to 7001. It then returns, so 7002 is not tried even if that attempt fails
        // later.
        foreach (var endpoint in availablePorts)
        {
            if (endpoint.Protocol != _protocol)
                continue;

            ClientConnect(address, endpoint.Port);
            return;
        }
    }

    public bool ClientSend(int channelId, ReadOnlySpan<byte> data) => _client.ClientSend(channelId, data);

    public void ClientDisconnect() => _client.ClientDisconnect();

    public bool ServerStart(int maxConnections, ushort port, bool isLoopback = false) => _server.ServerStart(maxConnections, port, isLoopback);

    public bool ServerSend(int connectionId, int channelId, ReadOnlySpan<byte> data) =>
        _server.ServerSend(connectionId, channelId, data);

    public bool ServerDisconnect(int connectionId) => _server.ServerDisconnect(connectionId);

    public string ServerGetClientAddress(int connectionId) => _server.ServerGetClientAddress(connectionId);

    public void ServerStop(bool graceful = true) => _server.ServerStop(graceful);

    public void Poll()
    {
        // The server half goes first, so its handlers have run before the client's in the same
        // call.
        _server.Poll();
        _client.Poll();
    }

    public void Flush()
    {
        _server.Flush();
        _client.Flush();
    }

    public void Dispose()
    {
        _client.Dispose();
        _server.Dispose();
        // Keeps the finalizer of a subclass that has one from running after this cleanup.
        GC.SuppressFinalize(this);
    }

    public override string ToString() => $"{_protocol}: client {(ClientConnected ? "connected" : "idle")}, server {(ServerActive ? "active" : "idle")}";
}
