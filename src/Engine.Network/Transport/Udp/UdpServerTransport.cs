/*
 * Accepts clients, gives them connection ids and passes their messages on. The pump runs the
 * network library and queues its events, the door checks and seals packets below it, and the
 * overrides here run when Poll empties the pump's queue. A client is in _peers from its acceptance
 * until its end; Find checks this, so later events of a removed client are ignored. The caller
 * must call Poll and Flush regularly after ServerStart.
 */
using System.Diagnostics;
using System.Net;
using LiteNetLib;

namespace Engine.Network;

/// <summary>The server's side of the UDP transport.</summary>
internal sealed class UdpServerTransport : UdpListener, IServerTransport
{
    /// <summary>The maximum number of unsent packets for a client that does not acknowledge earlier ones; they take some megabytes.</summary>
    private const int MostUnsent = 4096;

    private const int MillisecondsBetweenLooks = 200;

    /// <summary>
    /// How long a client may take to leave by itself after a farewell, both for a single disconnect
    /// and for a graceful stop of the server.
    /// </summary>
    private static readonly TimeSpan FarewellTime = TimeSpan.FromSeconds(0.5);

    private readonly Dictionary<int, UdpPeer> _peers = [];
    /// <summary>
    /// Ids of clients removed by ServerDisconnect. Poll reports them, so that OnServerDisconnected
    /// is not raised inside that call.
    /// </summary>
    private readonly Queue<int> _ended = [];
    /// <summary>
    /// Clients that were sent a farewell but are still connected, oldest first, because each is
    /// added with the current time.
    /// </summary>
    private readonly Queue<(UdpPeer Peer, long Since)> _leaving = [];
    private readonly ArrivalLimit _arrivals = new();
    private readonly UdpServerDoor _door = new();
    private readonly UdpPump _pump;
    private int _maxConnections;
    /// <summary>
    /// Not reset by ServerStop, so a client of a restarted server does not get the id of an earlier
    /// one. The first id is 1.
    /// </summary>
    private int _lastConnectionId;
    private long _nextLook;

    public UdpServerTransport() => _pump = new UdpPump(this) { Moved = _door.Reseal };

    public event Action<int>? OnServerConnected;

    public event Action<int, int, ArraySegment<byte>>? OnServerDataReceived;

    event Action<int, Exception>? IServerTransport.OnServerError
    {
        add { }
        remove { }
    }

    public event Action<int>? OnServerDisconnected;

    public bool ServerActive => _pump.IsActive;

    private bool IsEmpty => _peers.Count == 0 && _leaving.Count == 0;

    public bool ServerStart(int maxConnections, ushort port, bool isLoopback = false)
    {
        if (ServerActive)
            return false;

        var manager = _door.Manager = UdpSettings.CreateManager(_pump, _door);
        // The pump keeps packets in its queue after the library's callback has returned, and
        // recycles each one itself after reporting it.
        manager.AutoRecycle = false;
        // A change of address reaches the door's Reseal through the pump; without the new seal,
        // the client's further packets would be refused.
        manager.AllowPeerAddressChange = true;
        var (address, addressV6) = isLoopback ? (IPAddress.Loopback, IPAddress.IPv6Loopback) : (IPAddress.Any, IPAddress.IPv6Any);
        if (!_pump.Start(manager, address, addressV6, port))
            return false;

        _maxConnections = maxConnections;
        return true;
    }

    public bool ServerSend(int connectionId, int channelId, ReadOnlySpan<byte> data) =>
        _peers.TryGetValue(connectionId, out var peer) && peer.Send(channelId, data);

    public bool ServerDisconnect(int connectionId)
    {
        if (!_peers.Remove(connectionId, out var peer))
            return false;

        // The connection stays open for now, so that reliable messages sent earlier can still
        // arrive. The client disconnects when it has them all; otherwise Poll does it after
        // FarewellTime.
        peer.SayFarewell();
        _leaving.Enqueue((peer, Stopwatch.GetTimestamp()));
        _ended.Enqueue(connectionId);
        return true;
    }

    public string ServerGetClientAddress(int connectionId) =>
        _peers.TryGetValue(connectionId, out var peer) ? peer.Connection.Address.ToString() : string.Empty;

    public void ServerStop(bool graceful = true)
    {
        if (!ServerActive)
            return;

        if (graceful)
            WaitForFarewells();

        // Ends still waiting in _ended are dropped here and not reported.
        _peers.Clear();
        _leaving.Clear();
        _ended.Clear();
        _pump.Stop(graceful);
    }

    public void Poll()
    {
        _pump.Poll();
        // Clients that are leaving count too, because their last messages still need the
        // substitute thread's shorter intervals.
        _pump.IsResting = IsEmpty;
        EndDeafConnections();

        while (_ended.TryDequeue(out var connectionId))
            OnServerDisconnected?.Invoke(connectionId);

        // The queue is ordered by time, so the loop can stop at the first client that still has
        // time left.
        while (_leaving.TryPeek(out var oldest) && Stopwatch.GetElapsedTime(oldest.Since) > FarewellTime)
            _leaving.Dequeue().Peer.Connection.Disconnect();
    }

    public void Flush() => _pump.Flush();

    public void Dispose() => ServerStop(graceful: false);

    public override void OnConnectionRequest(ConnectionRequest request)
    {
        // A forced rejection leaves no state in the library, which would otherwise remember the client for a while. A real client asks again.
        if (_peers.Count < _maxConnections
            && request.Data.TryGetString(out var key)
            && key == UdpSettings.ConnectionKey
            && _arrivals.Allows(request.RemoteEndPoint.Address.ToString(), Environment.TickCount64))
        {
            // A repeated request may arrive after the first one has opened the connection; Accept then returns the existing one.
            if (_pump.Run(() => _door.Accept(request)) is { Tag: null } peer)
                Add(peer);
        }
        else
        {
            request.RejectForce();
        }
    }

    public override void OnPeerConnected(NetPeer peer)
    {
        if (Find(peer) is { } known)
            OnServerConnected?.Invoke(known.ConnectionId);
    }

    public override void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo)
    {
        if (Find(peer) is not { } known)
            return;

        // Removed before the event is raised, so a handler that calls ServerDisconnect for this id
        // gets false and the end is not reported twice.
        _peers.Remove(known.ConnectionId);
        OnServerDisconnected?.Invoke(known.ConnectionId);
    }

    public override void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod)
    {
        if (Find(peer) is { } known
            && known.Receive(Packet(reader), channelNumber, deliveryMethod, out var channelId, out var message))
        {
            // The message may lie in the packet's own buffer, which the pump recycles after this
            // call, so a handler must copy what it wants to keep.
            OnServerDataReceived?.Invoke(known.ConnectionId, channelId, message);
        }
    }

    /// <summary>Disconnects clients that do not receive packets; the library only notices those that do not send.</summary>
    private void EndDeafConnections()
    {
        var now = Environment.TickCount64;
        if (now < _nextLook)
            return;

        _nextLook = now + MillisecondsBetweenLooks;
        // Disconnect leads to an event that waits in the pump's queue, so _peers does not change
        // during this loop. The client is removed in a later Poll.
        foreach (var peer in _peers.Values)
        {
            if (peer.Hearing.GetSilence(now) > UdpSettings.MostSilence || peer.Unsent > MostUnsent)
                peer.Connection.Disconnect();
        }
    }

    private void Add(NetPeer peer)
    {
        // The seal is computed from the address while Tag is still null. Once Tag is set, the door
        // uses the stored seal, possibly on the other thread, so it must be there first.
        var known = new UdpPeer(peer, ++_lastConnectionId, isClient: true) { Seal = _door.SealOf(peer) };
        peer.Tag = known;
        _peers.Add(known.ConnectionId, known);
    }

    /// <summary>The client's connection; null after its end was reported or requested.</summary>
    private UdpPeer? Find(NetPeer peer) =>
        peer.Tag is UdpPeer known && _peers.ContainsKey(known.ConnectionId) ? known : null;

    private void WaitForFarewells()
    {
        foreach (var peer in _peers.Values)
            peer.SayFarewell();

        // From here on, Find returns null for these clients, so their last packets and disconnects
        // raise no events while the loop waits.
        _peers.Clear();
        var start = Stopwatch.GetTimestamp();
        // Blocks the calling thread for about half a second at most, and runs the pump itself
        // because no frames do so meanwhile.
        while (_pump.ConnectedPeers > 0 && Stopwatch.GetElapsedTime(start) < FarewellTime)
        {
            _pump.Flush();
            _pump.Poll();
            Thread.Sleep(5);
        }
    }
}
