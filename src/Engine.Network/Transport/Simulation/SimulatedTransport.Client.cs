/*
 * Plays the client's role on the simulated network. ClientConnect creates a connection and sends a
 * request, and the answer comes back through Poll into ArriveAtClient, which changes the state and
 * raises the events. The client counts as connected only from the arrival of Accept, while
 * _connection is set from the start of the attempt.
 */
namespace Engine.Network;

internal sealed partial class SimulatedTransport
{
    private SimulatedConnection? _connection;

    public event Action? OnClientConnected;

    public event Action<int, ArraySegment<byte>>? OnClientDataReceived;

    public event Action<Exception>? OnClientError;

    public event Action? OnClientDisconnected;

    public bool ClientConnected { get; private set; }

    /// <summary>
    /// Derived from the configured delay without jitter: 0.05 seconds each way gives 100
    /// milliseconds.
    /// </summary>
    public int ClientRtt => ClientConnected ? (int)Math.Round(network.Conditions.Delay * 2000) : 0;

    public int ClientLoss => ClientConnected ? (int)Math.Round(network.Conditions.Loss * 100) : 0;

    public void ClientConnect(string address, ushort port)
    {
        ClientDisconnect();
        _connection = network.Connect(this, port);
        var isReachable = _connection.Server is not null;
        // Without a listener the client sends the refusal to itself, so that the error is raised
        // by a later Poll and not inside this call.
        Send(_connection, isReachable ? SimulatedPacketKind.Connect : SimulatedPacketKind.Refuse, isReachable);
    }

    public void ClientConnect(string address, IReadOnlyList<ConnectionEndpoint> availablePorts)
    {
        if (availablePorts.Count > 0)
            ClientConnect(address, availablePorts[0].Port);
    }

    public bool ClientSend(int channelId, ReadOnlySpan<byte> data) =>
        ClientConnected && SendData(_connection!, isForServer: true, channelId, data);

    public void ClientDisconnect()
    {
        // A Close needs a server to receive it. It is sent even before Accept has arrived, and the
        // lane keeps it behind the Connect.
        if (_connection is { Server: not null } connection)
            Send(connection, SimulatedPacketKind.Close, isForServer: true);

        _connection = null;
        ClientConnected = false;
    }

    private void ArriveAtClient(in SimulatedPacket packet)
    {
        // Drops what is still under way from a connection that was given up or replaced.
        if (packet.Connection != _connection)
            return;

        switch (packet.Kind)
        {
            case SimulatedPacketKind.Accept:
                ClientConnected = true;
                OnClientConnected?.Invoke();
                break;
            // Unreliable data can overtake a delayed Accept and is then dropped; reliable data
            // cannot, because the lane orders it after Accept.
            case SimulatedPacketKind.Data when ClientConnected:
                OnClientDataReceived?.Invoke(packet.ChannelId, packet.Data);
                break;
            case SimulatedPacketKind.Refuse:
                _connection = null;
                OnClientError?.Invoke(new IOException("The server cannot be reached."));
                break;
            case SimulatedPacketKind.Close:
                // The state is cleared before the event, so that a handler may call ClientConnect
                // at once.
                _connection = null;
                ClientConnected = false;
                OnClientDisconnected?.Invoke();
                break;
        }
    }
}
