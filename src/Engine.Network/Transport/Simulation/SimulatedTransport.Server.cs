/*
 * Plays the server's role on the simulated network. ServerStart claims a port, after which Poll
 * passes arriving packets to ArriveAtServer, which admits clients, hands on their data and removes
 * them. The table of clients decides what counts: data from a connection that is not in it is
 * ignored.
 */
namespace Engine.Network;

internal sealed partial class SimulatedTransport
{
    /// <summary>
    /// Sorted by connection id so that ServerStop sends its packets in a fixed order, which keeps
    /// runs repeatable.
    /// </summary>
    private readonly SortedDictionary<int, SimulatedConnection> _clients = [];
    private int _maxConnections;
    private ushort _port;

    public event Action<int>? OnServerConnected;

    public event Action<int, int, ArraySegment<byte>>? OnServerDataReceived;

    /// <summary>
    /// The accessors discard the handler, because this server raises no errors.
    /// </summary>
    event Action<int, Exception>? IServerTransport.OnServerError
    {
        add { }
        remove { }
    }

    public event Action<int>? OnServerDisconnected;

    public bool ServerActive { get; private set; }

    public bool ServerStart(int maxConnections, ushort port, bool isLoopback = false)
    {
        // The first test keeps a running server from claiming a second port; Listen fails if
        // another transport holds the port.
        if (ServerActive || !network.Listen(this, port))
            return false;

        _maxConnections = maxConnections;
        _port = port;
        return ServerActive = true;
    }

    public bool ServerSend(int connectionId, int channelId, ReadOnlySpan<byte> data) =>
        _clients.TryGetValue(connectionId, out var connection)
        && SendData(connection, isForServer: false, channelId, data);

    public bool ServerDisconnect(int connectionId)
    {
        if (!_clients.TryGetValue(connectionId, out var connection))
            return false;

        Send(connection, SimulatedPacketKind.Close, isForServer: false);
        // The server also queues a Close for itself, without the lane's delay. The client stays in
        // the table until a later Poll takes that packet and raises OnServerDisconnected.
        Enqueue(new SimulatedPacket(connection, SimulatedPacketKind.Close, IsForServer: true), network.Now);
        return true;
    }

    public string ServerGetClientAddress(int connectionId) =>
        _clients.ContainsKey(connectionId) ? $"simulated:{connectionId}" : string.Empty;

    public void ServerStop(bool graceful = true)
    {
        if (!ServerActive)
            return;

        // A graceful stop lets the Close travel normally. Otherwise it comes TimeOut later, as if
        // the client had to notice the silence: with a delay of 0.05 seconds, after about 5.05.
        foreach (var connection in _clients.Values)
            Send(connection, SimulatedPacketKind.Close, isForServer: false, graceful ? 0 : TimeOut);

        _clients.Clear();
        network.StopListening(_port);
        ServerActive = false;
    }

    private void ArriveAtServer(in SimulatedPacket packet)
    {
        var connection = packet.Connection;
        switch (packet.Kind)
        {
            case SimulatedPacketKind.Connect when ServerActive && _clients.Count < _maxConnections:
                _clients.Add(connection.Id, connection);
                // Accept is sent before the event, so reliable messages that a handler sends to
                // the new client arrive after it.
                Send(connection, SimulatedPacketKind.Accept, isForServer: false);
                OnServerConnected?.Invoke(connection.Id);
                break;
            case SimulatedPacketKind.Connect:
                Send(connection, SimulatedPacketKind.Refuse, isForServer: false);
                break;
            case SimulatedPacketKind.Data when _clients.ContainsKey(connection.Id):
                OnServerDataReceived?.Invoke(connection.Id, packet.ChannelId, packet.Data);
                break;
            // The guard itself removes the client, so a second Close for the same connection finds
            // nothing and raises no event.
            case SimulatedPacketKind.Close when _clients.Remove(connection.Id):
                OnServerDisconnected?.Invoke(connection.Id);
                break;
        }
    }
}
