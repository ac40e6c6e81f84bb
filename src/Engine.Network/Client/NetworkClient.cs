namespace Engine.Network;

/// <summary>A client of a match: its connection, and the objects that it receives from the server.</summary>
public sealed partial class NetworkClient : IRuntimeService
{
    private readonly MessageHandlers _handlers = new();
    private readonly LocalInbox _inbox = new();
    private Runtime _runtime = null!;
    private NetworkSession _session = null!;
    private ITransport? _transport;
    private string _address = "";

    /// <summary>Raised when the connection is established.</summary>
    public event Action<NetworkConnection>? Connected;

    /// <summary>Raised when the connection is lost, ended by the server, or could not be established.</summary>
    public event Action? Disconnected;

    /// <summary>Whether the client is connected or connecting.</summary>
    public bool IsActive => _transport != null || IsConnected;

    public bool IsConnected => Connection is { IsConnected: true };

    /// <summary>The connection to the server; null until it is established.</summary>
    public NetworkConnection? Connection { get; private set; }

    /// <summary>Whether the client has told the server that it can receive objects.</summary>
    public bool IsReady => Connection is { IsReady: true };

    /// <summary>Round-trip time in milliseconds; 0 while unknown, and on a host.</summary>
    public int RoundTripTime => _transport?.ClientRtt ?? 0;

    /// <summary>Recent packet loss in percent.</summary>
    public int Loss => _transport?.ClientLoss ?? 0;

    /// <summary>Connects through the first endpoint that works.</summary>
    public void Connect(string address, IReadOnlyList<ConnectionEndpoint> endpoints) =>
        Begin(address).ClientConnect(address, endpoints);

    public void Connect(string address, ushort port) => Begin(address).ClientConnect(address, port);

    /// <summary>Connects to the server inside this program (host), and shares its objects.</summary>
    public void ConnectLocal()
    {
        Disconnect();
        var server = _runtime.Get<NetworkServer>();
        Connection = new LocalConnection(server.LocalInbox, Disconnect);
        server.ConnectLocal(_inbox, LoseConnection);
        Connected?.Invoke(Connection);
    }

    /// <summary>Tells the server that this client can receive objects.</summary>
    public void Ready()
    {
        if (Connection is not { IsReady: false } connection)
            return;

        if (!connection.IsLocal)
            CollectSceneObjects();

        connection.IsReady = true;
        connection.Send(new ReadyMessage());
    }

    /// <summary>Ends the connection or the attempt; the objects stay until <see cref="DestroyObjects"/>.</summary>
    public void Disconnect()
    {
        var connection = Connection;
        var transport = _transport;
        Forget();
        if (connection is not { IsLocal: true })
        {
            transport?.ClientDisconnect();
            return;
        }

        LocalPlayer = null;
        _runtime.Get<NetworkServer>().DisconnectLocal();
    }

    /// <summary>Sends a message to its handler on the server; false when it cannot be sent.</summary>
    public bool Send<T>(in T message, int channel = 0) where T : IWireRecord<T> => Connection?.Send(message, channel) ?? false;

    /// <summary>Registers the handler for a type of message from the server; it replaces an earlier one.</summary>
    public void RegisterHandler<T>(Action<NetworkConnection, T> handler) where T : IWireRecord<T> => _handlers.Set(handler);

    public bool UnregisterHandler<T>() where T : IWireRecord<T> => _handlers.Remove<T>();

    void IRuntimeService.Attach(Runtime runtime)
    {
        _runtime = runtime;
        _session = runtime.Get<NetworkSession>();
    }

    private ITransport Begin(string address)
    {
        Disconnect();
        _address = address;
        _transport = _session.Transport;
        _transport.OnClientConnected += OnConnected;
        _transport.OnClientDisconnected += LoseConnection;
        _transport.OnClientError += OnError;
        _transport.OnClientDataReceived += OnData;
        _session.Clock.StartAsClient();
        return _transport;
    }

    private void OnConnected()
    {
        Connection = new ServerConnection(_transport!, _address, Disconnect);
        Guard.Run(() => Connected?.Invoke(Connection));
    }

    private void OnError(Exception exception)
    {
        Log.Warning($"No connection to {_address}: {exception.Message}");
        LoseConnection();
    }

    private void LoseConnection()
    {
        Disconnect();
        Guard.Run(() => Disconnected?.Invoke());
    }

    private void Forget()
    {
        if (_transport is { } transport)
        {
            transport.OnClientConnected -= OnConnected;
            transport.OnClientDisconnected -= LoseConnection;
            transport.OnClientError -= OnError;
            transport.OnClientDataReceived -= OnData;
        }

        if (Connection is { } connection)
            connection.IsConnected = connection.IsReady = false;

        _transport = null;
        Connection = null;
        _inbox.Clear();
        _earlyCalls.Clear();
        _isStarting = false;
    }
}
