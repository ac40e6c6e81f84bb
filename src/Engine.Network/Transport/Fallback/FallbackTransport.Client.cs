/*
 * Connects a client by trying a list of endpoints in order until one works. Start stores the list
 * and Advance picks the first entry whose protocol has a transport; ConnectToCurrent then begins
 * the attempt. Events of the transports are filtered by the current protocol, and a failure during
 * an attempt is only stored in _failure. At the end of Poll, MoveOnAfterFailure picks up that
 * failure and tries the next endpoint, or raises OnClientError when none is left.
 */
namespace Engine.Network;

public sealed partial class FallbackTransport
{
    /// <summary>A port on which no program listens, for simulated failures.</summary>
    private const ushort DeadPort = 42;

    private ConnectionEndpoint[] _availablePorts = [];
    private string _lastAddress = string.Empty;
    /// <summary>
    /// Index into _availablePorts; at or beyond its length, no endpoint is left and CurrentProtocol
    /// is NONE.
    /// </summary>
    private int _currentAvailablePort;
    /// <summary>
    /// True from Start until the connection is established, ClientDisconnect is called or the
    /// endpoints run out.
    /// </summary>
    private bool _isConnecting;
    /// <summary>
    /// The first failure of the current attempt, kept until the end of the poll.
    /// </summary>
    private Exception? _failure;

    public event Action? OnClientConnected;

    public event Action<int, ArraySegment<byte>>? OnClientDataReceived;

    public event Action<Exception>? OnClientError;

    public event Action? OnClientDisconnected;

    /// <summary>Raised before an endpoint is tried.</summary>
    public event Action<ConnectionAnnouncement>? OnAnnounced;

    /// <summary>Gives the number of endpoints that fail on purpose for each connection, to test the fallback.</summary>
    public Func<int> ForcedFailures { get; init; } = static () => 0;

    public ConnectionProtocol CurrentProtocol =>
        _currentAvailablePort < _availablePorts.Length ? _availablePorts[_currentAvailablePort].Protocol : ConnectionProtocol.NONE;

    public ITransport? CurrentTransport => Find(CurrentProtocol);

    public bool ClientConnected => CurrentTransport is { ClientConnected: true };

    public int ClientRtt => CurrentTransport?.ClientRtt ?? 0;

    public int ClientLoss => CurrentTransport?.ClientLoss ?? 0;

    /// <summary>Connects by UDP, or by TCP if that fails.</summary>
    public void ClientConnect(string address, ushort port)
    {
        Start(address, [new(ConnectionProtocol.UDP, port), new(ConnectionProtocol.TCP, port)]);
        // Announce indexes the endpoint array, so it must not run when neither protocol has a
        // transport.
        if (CurrentTransport is not null)
            Announce("ConnectingInCurrentAvailablePort");

        ConnectToCurrent();
    }

    public void ClientConnect(string address, IReadOnlyList<ConnectionEndpoint> availablePorts)
    {
        // The list is copied because Start may overwrite ports in its array for forced failures.
        Start(address, [.. availablePorts]);
        ConnectToCurrent();
    }

    public bool ClientSend(int channelId, ReadOnlySpan<byte> data) => CurrentTransport?.ClientSend(channelId, data) ?? false;

    public void ClientDisconnect()
    {
        // Both fields are reset so that the next poll does not carry on with an attempt that the
        // caller has given up.
        _isConnecting = false;
        _failure = null;
        CurrentTransport?.ClientDisconnect();
    }

    private void Start(string address, ConnectionEndpoint[] availablePorts)
    {
        // Must come before the fields change, because CurrentTransport still has to find the
        // transport of the previous connection.
        ClientDisconnect();
        // Clamped to the list: 5 forced failures with 2 endpoints change both. With 1, UDP:7777
        // and TCP:7777 become UDP:42 and TCP:7777, so the first attempt really runs and fails.
        var forcedFailures = Math.Min(ForcedFailures(), availablePorts.Length);
        for (var index = 0; index < forcedFailures; index++)
            availablePorts[index] = availablePorts[index] with { Port = DeadPort };

        _lastAddress = address;
        _availablePorts = availablePorts;
        _currentAvailablePort = -1;
        _isConnecting = true;
        Advance();
    }

    private void Advance()
    {
        // The index is raised before CurrentTransport reads it, so the -1 set by Start never
        // reaches the array. Endpoints with a protocol that has no transport are skipped.
        do
            _currentAvailablePort++;
        while (_currentAvailablePort < _availablePorts.Length && CurrentTransport is null);
    }

    private void ConnectToCurrent()
    {
        if (CurrentTransport is { } transport)
            transport.ClientConnect(_lastAddress, _availablePorts[_currentAvailablePort].Port);
        else
            _failure = new IOException("The server offers no endpoint that can be used.");
    }

    private void Announce(string name) =>
        OnAnnounced?.Invoke(new ConnectionAnnouncement(name, _lastAddress, _availablePorts[_currentAvailablePort]));

    private void ListenToClient(ConnectionProtocol protocol, ITransport transport)
    {
        transport.OnClientConnected += () =>
        {
            // Drops an event from a transport that is not current, or one that arrives when no
            // attempt is running.
            if (protocol != CurrentProtocol || !_isConnecting)
                return;

            _isConnecting = false;
            // An error noted earlier in the same poll must not trigger a fallback once the
            // connection stands.
            _failure = null;
            OnClientConnected?.Invoke();
        };
        transport.OnClientDataReceived += (channelId, data) => OnClientDataReceived?.Invoke(channelId, data);
        transport.OnClientError += exception =>
        {
            if (!CountFailure(protocol, exception))
                OnClientError?.Invoke(exception);
        };
        transport.OnClientDisconnected += () =>
        {
            if (!CountFailure(protocol, new IOException("The server closed the connection.")))
                OnClientDisconnected?.Invoke();
        };
    }

    /// <summary>
    /// Notes the failure of the current attempt, which may be reported by several events; false if the connection was already established.
    /// </summary>
    private bool CountFailure(ConnectionProtocol protocol, Exception exception)
    {
        // True tells the caller to stay silent, here because the event belongs to a transport that
        // is not current.
        if (protocol != CurrentProtocol)
            return true;

        // An attempt may report an error and then a disconnection; the first exception is kept, as
        // it is the one passed on if no endpoint remains.
        if (_isConnecting)
            _failure ??= exception;

        return _isConnecting;
    }

    /// <summary>Tries the next endpoint. It runs after the poll, when all events of the failed attempt have been handled.</summary>
    private void MoveOnAfterFailure()
    {
        if (_failure is not { } failure)
            return;

        // Cleared before the next attempt, which may note a failure of its own.
        _failure = null;
        Advance();
        // With UDP and TCP, a failed UDP attempt moves the index from 0 to 1; if TCP fails too, it
        // becomes 2, no transport is found, and the caller receives the TCP failure.
        if (CurrentTransport is null)
        {
            // Reset before the event, and nothing runs after it, so a handler may call
            // ClientConnect again.
            _isConnecting = false;
            OnClientError?.Invoke(failure);
            return;
        }

        Announce("FallbackConnection");
        Announce("ConnectingInCurrentAvailablePort");
        ConnectToCurrent();
    }
}
