namespace Engine.Network;

/// <summary>The server of a match: its clients, its objects, and which client observes which object.</summary>
public sealed partial class NetworkServer : IRuntimeService
{
    [Dependency] private static partial NetworkClient Client { get; }

    /// <summary>The maximum number of clients.</summary>
    public const int MaxConnections = 200;

    private readonly Dictionary<int, NetworkConnection> _connections = [];
    private readonly MessageHandlers _handlers = new();
    private Runtime _runtime = null!;
    private NetworkSession _session = null!;
    private ITransport? _transport;

    /// <summary>Raised when a client has connected.</summary>
    public event Action<NetworkConnection>? Connected;

    /// <summary>Raised when a client has disconnected; its player object still exists.</summary>
    public event Action<NetworkConnection>? Disconnected;

    public bool IsActive { get; private set; }

    /// <summary>True on a host, where the client inside this program shares the server's objects.</summary>
    public bool LocalClientActive => LocalConnection != null;

    /// <summary>All clients by their number, including the one inside this program.</summary>
    public IReadOnlyDictionary<int, NetworkConnection> Connections => _connections;

    /// <summary>All connections, for enumeration without allocation.</summary>
    public Dictionary<int, NetworkConnection>.ValueCollection Clients => _connections.Values;

    internal NetworkConnection? LocalConnection { get; private set; }

    internal LocalInbox LocalInbox { get; } = new();

    /// <summary>Whether only programs on this machine can connect.</summary>
    public bool IsLoopback { get; set; }

    /// <summary>Starts the server; false when the port is not available.</summary>
    /// <param name="port">The port for UDP and TCP.</param>
    /// <param name="listen">False for a server that only the client inside this program can reach.</param>
    /// <param name="maxConnections">The maximum number of clients, up to <see cref="MaxConnections"/>.</param>
    public bool Start(ushort port, bool listen = true, int maxConnections = MaxConnections)
    {
        if (IsActive)
            throw new InvalidOperationException("The server is running already.");

        if (listen)
        {
            var transport = _session.Transport;
            _maxConnections = Math.Min(maxConnections, MaxConnections);
            if (!transport.ServerStart(_maxConnections + (RequiresAdmission ? PlacesForNewcomers : 0), port, IsLoopback))
                return false;

            _transport = transport;
            transport.OnServerConnected += OnConnected;
            transport.OnServerDisconnected += OnDisconnected;
            transport.OnServerDataReceived += OnData;
            transport.OnServerError += OnError;
        }

        _session.Clock.StartAsServer();
        return IsActive = true;
    }

    /// <summary>Ends all connections; the objects are unspawned but not destroyed.</summary>
    /// <param name="graceful">Whether to deliver everything sent before and to notify the clients, instead of closing at once.</param>
    public void Stop(bool graceful = true)
    {
        if (!IsActive)
            return;

        if (graceful)
            SendChanges();

        if (_transport is { } transport)
        {
            transport.OnServerConnected -= OnConnected;
            transport.OnServerDisconnected -= OnDisconnected;
            transport.OnServerDataReceived -= OnData;
            transport.OnServerError -= OnError;
            transport.ServerStop(graceful);
            _transport = null;
        }

        foreach (var connection in _connections.Values.ToArray())
            Forget(connection);

        ForgetObjects();
        LocalInbox.Clear();
        IsActive = false;
    }

    /// <summary>Registers the handler for a type of message from clients; it replaces an earlier one.</summary>
    public void RegisterHandler<T>(Action<NetworkConnection, T> handler) where T : IWireRecord<T> => _handlers.Set(handler);

    public bool UnregisterHandler<T>() where T : IWireRecord<T> => _handlers.Remove<T>();

    /// <summary>Sends a message to every client.</summary>
    public void SendToAll<T>(in T message, int channel = 0) where T : IWireRecord<T>
    {
        using var writer = _session.Writers.Rent();
        MessageHandlers.Write(writer, message);
        foreach (var connection in _connections.Values)
            connection.Transmit(channel, writer.WrittenSegment);
    }

    internal void ConnectLocal(LocalInbox client, Action disconnect)
    {
        if (!IsActive)
            throw new InvalidOperationException("The client inside this program needs a running server.");

        LocalConnection = new LocalConnection(client, disconnect);
        _connections.Add(LocalConnection.Id, LocalConnection);
        foreach (var identity in _objects.ToArray())
            identity.StartClient();

        Connected?.Invoke(LocalConnection);
    }

    internal void DisconnectLocal()
    {
        if (LocalConnection is not { } connection)
            return;

        Forget(connection);
        LocalInbox.Clear();
        foreach (var identity in _objects)
            identity.IsClient = identity.IsLocalPlayer = identity.IsOwned = false;
    }

    void IRuntimeService.Attach(Runtime runtime)
    {
        _runtime = runtime;
        _session = runtime.Get<NetworkSession>();
    }

    private void OnConnected(int id)
    {
        var connection = new ClientConnection(_transport!, id);
        _connections.Add(id, connection);
        Expect(connection);
        Guard.Run(() => Connected?.Invoke(connection));
    }

    private void OnDisconnected(int id)
    {
        if (_connections.TryGetValue(id, out var connection))
            Guard.Run(() => Forget(connection));
    }

    private void OnError(int id, Exception exception)
    {
        if (_connections.TryGetValue(id, out var connection))
            connection.Refuse($"Connection {id}: {exception.Message}");
    }

    private void Forget(NetworkConnection connection)
    {
        connection.IsConnected = connection.IsReady = false;
        _connections.Remove(connection.Id);
        _strangers.Remove(connection);
        if (connection == LocalConnection)
            LocalConnection = null;

        foreach (var identity in connection.Observed)
            identity.Observers.Remove(connection);

        connection.Observed.Clear();
        try
        {
            Disconnected?.Invoke(connection);
        }
        finally
        {
            foreach (var identity in _objects)
            {
                if (identity.Connection == connection)
                    identity.Connection = null;
            }
        }
    }
}
