/*
 * Runs one client connection over the network library, driven by the caller through Poll and
 * Flush. ClientConnect only starts a name lookup; a later Poll sees it finished, opens the
 * connection and then delivers the library's events to the overrides here. The current connection
 * is _peer, and events of any other connection are ignored, so late events of an abandoned one do
 * no harm. Every failure or loss ends in End, which resets the state before it raises an event.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;
using LiteNetLib;

namespace Engine.Network;

/// <summary>The client's side of the UDP transport.</summary>
internal sealed class UdpClientTransport(bool hasThreads) : UdpListener, IClientTransport
{
    private NetManager? _manager;
    /// <summary>
    /// The lookup in progress, or null. Poll looks only at this task, so the result of a replaced
    /// lookup is dropped.
    /// </summary>
    private Task<IPAddress?>? _resolving;
    private ushort _port;
    /// <summary>
    /// Timestamp of the last manual update; Flush measures the elapsed time from it.
    /// </summary>
    private long _updatedAt;
    private UdpPeer? _peer;
    private (long Sent, long Lost) _lastStatistics;
    private RoundTrips _roundTrips = new();

    public event Action? OnClientConnected;

    public event Action<int, ArraySegment<byte>>? OnClientDataReceived;

    public event Action<Exception>? OnClientError;

    public event Action? OnClientDisconnected;

    public bool ClientConnected { get; private set; }

    /// <summary>
    /// ClientConnected is set only while _peer matches, and Forget clears both together, so _peer
    /// is not null here.
    /// </summary>
    public int ClientRtt => ClientConnected ? _roundTrips.Correct(_peer!.Connection.RoundTripTime) : 0;

    public int ClientLoss { get; private set; }

    public void ClientConnect(string address, ushort port)
    {
        ClientDisconnect();
        _port = port;
        _resolving = ResolveAsync(address);
    }

    public bool ClientSend(int channelId, ReadOnlySpan<byte> data) => ClientConnected && _peer!.Send(channelId, data);

    /// <summary>
    /// Forget runs before Disconnect, so the library's event for this connection no longer matches
    /// _peer, and a requested disconnect raises neither OnClientDisconnected nor OnClientError.
    /// </summary>
    public void ClientDisconnect()
    {
        _resolving = null;
        var peer = _peer;
        Forget();
        peer?.Connection.Disconnect();
    }

    public void Poll()
    {
        if (_resolving is { IsCompleted: true } resolved)
        {
            _resolving = null;
            // The task is complete, so Result does not block.
            Begin(resolved.Result);
        }

        _manager?.PollEvents();
    }

    public void Flush()
    {
        // With threads, the library updates itself and only needs a nudge to send now. Without
        // them, this call is its clock and must pass the milliseconds since the last update.
        if (hasThreads)
        {
            _manager?.TriggerUpdate();
            return;
        }

        var now = Stopwatch.GetTimestamp();
        _manager?.ManualUpdate((float)Stopwatch.GetElapsedTime(_updatedAt, now).TotalMilliseconds);
        _updatedAt = now;
    }

    public void Dispose()
    {
        ClientDisconnect();
        _manager?.Stop();
        _manager = null;
    }

    public override void OnPeerConnected(NetPeer peer)
    {
        if (peer != _peer?.Connection)
            return;

        ClientConnected = true;
        OnClientConnected?.Invoke();
    }

    public override void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo)
    {
        if (peer == _peer?.Connection)
            End($"The server cannot be reached: {disconnectInfo.Reason}.");
    }

    public override void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
    {
        if (_peer is not { } current || peer != current.Connection)
            return;

        if (current.Receive(Packet(reader), channelNumber, deliveryMethod, out var channelId, out var message))
            OnClientDataReceived?.Invoke(channelId, message);

        // The handler above may have disconnected or begun a new connection, so the farewell
        // counts only if this connection is still the current one.
        if (!current.IsFinished || current != _peer)
            return;

        // End comes before Disconnect so that the resulting event is ignored. The text is used
        // only if the connection was never established; otherwise OnClientDisconnected is raised.
        End("The server refused the connection.");
        peer.Disconnect();
    }

    public override void OnNetworkLatencyUpdate(NetPeer peer, int latency)
    {
        if (peer != _peer?.Connection)
            return;

        // The library reports the time for one direction.
        _roundTrips.Add(latency * 2);
        // The counters are totals, so the loss is taken from the growth since the last report.
        // With 40 more packets sent and 4 more lost, percent is 10; a ClientLoss of 20 then
        // becomes (60 + 10) / 4 = 17. At least 1 sent packet is assumed, to avoid a division by
        // zero.
        var now = (Sent: peer.Statistics.PacketsSent, Lost: peer.Statistics.PacketLoss);
        var sent = Math.Max(1, now.Sent - _lastStatistics.Sent);
        var percent = (int)Math.Clamp((now.Lost - _lastStatistics.Lost) * 100 / sent, 0, 100);
        ClientLoss = (ClientLoss * 3 + percent) / 4;
        _lastStatistics = now;
    }

    /// <summary>Resolves a host name in the background, because that may take seconds.</summary>
    private static async Task<IPAddress?> ResolveAsync(string address)
    {
        if (IPAddress.TryParse(address, out var known))
            return known;

        try
        {
            var found = await Dns.GetHostAddressesAsync(address).ConfigureAwait(false);
            // Prefers IPv4, and takes the first address of another family only if there is none.
            return found.FirstOrDefault(each => each.AddressFamily == AddressFamily.InterNetwork) ?? found.FirstOrDefault();
        }
        catch (Exception exception) when (exception is SocketException or ArgumentException)
        {
            return null;
        }
    }

    private void Begin(IPAddress? address)
    {
        _manager ??= UdpSettings.CreateManager(this, new UdpClientDoor());
        // The manager is kept between connections and started only when it is not running. A
        // failed start is reported like an unknown address.
        if (address is null || !(_manager.IsRunning || Start(_manager)))
        {
            End("The server's address cannot be found.");
            return;
        }

        if (_manager.Connect(new IPEndPoint(address, _port), UdpSettings.ConnectionKey) is { } peer)
            _peer = new UdpPeer(peer, connectionId: 1, isClient: false);
        else
            End("The server's address is busy.");
    }

    private bool Start(NetManager manager)
    {
        _updatedAt = Stopwatch.GetTimestamp();
        return hasThreads ? manager.Start() : manager.StartInManualMode(0);
    }

    private void End(string failure)
    {
        // Must be read before Forget clears it: it decides between a lost connection and a failed
        // attempt. Since the state is already reset when the event is raised, a handler may call
        // ClientConnect at once.
        var wasConnected = ClientConnected;
        Forget();
        if (wasConnected)
            OnClientDisconnected?.Invoke();
        else
            OnClientError?.Invoke(new IOException(failure));
    }

    private void Forget()
    {
        _peer = null;
        _lastStatistics = default;
        _roundTrips = new RoundTrips();
        ClientConnected = false;
        ClientLoss = 0;
    }
}
