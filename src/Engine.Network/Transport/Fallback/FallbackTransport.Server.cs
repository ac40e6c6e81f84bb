/*
 * Runs the server side of several transports as if they were one. ServerStart opens them all or
 * none, and ListenToServer translates the ids of their events into ids that are unique across
 * protocols. Admit enforces a common limit with the set _serverConnections, which also decides
 * whether the end of a connection is reported. Calls for one connection go the other way: the id
 * is split into the protocol, which selects the transport, and that transport's own id.
 */
namespace Engine.Network;

public sealed partial class FallbackTransport
{
    /// <summary>
    /// Combined ids of admitted connections, across the protocols.
    /// </summary>
    private readonly HashSet<int> _serverConnections = [];
    private int _maxConnections;

    public event Action<int>? OnServerConnected;

    public event Action<int, int, ArraySegment<byte>>? OnServerDataReceived;

    public event Action<int, Exception>? OnServerError;

    public event Action<int>? OnServerDisconnected;

    public bool ServerActive => Array.TrueForAll(_transports, static each => each.Transport.ServerActive);

    /// <summary>Listens with all protocols on the same port; if one of them fails, with none.</summary>
    public bool ServerStart(int maxConnections, ushort port, bool isLoopback = false)
    {
        _maxConnections = maxConnections;
        for (var index = 0; index < _transports.Length; index++)
        {
            if (_transports[index].Transport.ServerStart(maxConnections, port, isLoopback))
                continue;

            // Stops only the transports before the failed one; if the first fails, the span is
            // empty.
            foreach (var (_, started) in _transports.AsSpan(0, index))
                started.ServerStop(graceful: false);

            return false;
        }

        return true;
    }

    /// <summary>
    /// An id of 200,000,007 selects TCP and its connection 7. An id whose protocol has no transport
    /// gives false.
    /// </summary>
    public bool ServerSend(int connectionId, int channelId, ReadOnlySpan<byte> data) =>
        Find(ToTransportId(connectionId))?.ServerSend(ToBaseId(connectionId), channelId, data) ?? false;

    public bool ServerDisconnect(int connectionId) =>
        Find(ToTransportId(connectionId))?.ServerDisconnect(ToBaseId(connectionId)) ?? false;

    public string ServerGetClientAddress(int connectionId) =>
        Find(ToTransportId(connectionId))?.ServerGetClientAddress(ToBaseId(connectionId)) ?? string.Empty;

    public void ServerStop(bool graceful = true)
    {
        // Emptied first, so an end that a transport reports while stopping finds no id and is not
        // passed on.
        _serverConnections.Clear();
        foreach (var (_, transport) in _transports)
            transport.ServerStop(graceful);
    }

    private void ListenToServer(ConnectionProtocol protocol, ITransport transport)
    {
        transport.OnServerConnected += baseId => Admit(transport, FromBaseId(protocol, baseId));
        transport.OnServerDataReceived += (baseId, channelId, data) =>
            OnServerDataReceived?.Invoke(FromBaseId(protocol, baseId), channelId, data);
        transport.OnServerError += (baseId, exception) => OnServerError?.Invoke(FromBaseId(protocol, baseId), exception);
        transport.OnServerDisconnected += baseId =>
        {
            var connectionId = FromBaseId(protocol, baseId);
            // A connection that Admit turned away was never added, so its end is not reported
            // either.
            if (_serverConnections.Remove(connectionId))
                OnServerDisconnected?.Invoke(connectionId);
        };
    }

    /// <summary>Applies the common limit of connections, because each protocol only knows its own.</summary>
    private void Admit(ITransport transport, int connectionId)
    {
        // Each transport was started with the full limit: with a limit of 10, UDP and TCP could
        // accept 20 together, and the eleventh is turned away here.
        if (_serverConnections.Count >= _maxConnections)
        {
            transport.ServerDisconnect(ToBaseId(connectionId));
            return;
        }

        // Added before the event, so that an end reported while handlers run is still passed on.
        _serverConnections.Add(connectionId);
        OnServerConnected?.Invoke(connectionId);
    }
}
