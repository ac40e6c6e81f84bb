/*
 * Accepts TCP clients, turns their frames into events and sends messages back. Poll drives this:
 * it accepts sockets, exchanges data with each peer and reports ended connections last. The peer
 * list holds accepted sockets until they are disposed, while the dictionary holds just those that
 * have been welcomed and not yet disconnected. Sending only fills a peer's buffer, which Flush or
 * the next Poll empties into the socket. Handlers may disconnect clients or stop the server in the
 * middle of a poll.
 */
using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Engine.Network;

/// <summary>The server's side of the TCP transport.</summary>
internal sealed class TcpServerTransport : IServerTransport
{
    /// <summary>The maximum number of sockets without a player: those that have not sent their greeting yet, or are being closed.</summary>
    private const int MostWithoutPlayer = 200;

    private static readonly TimeSpan FarewellTime = TimeSpan.FromSeconds(0.5);

    private readonly Dictionary<int, TcpServerPeer> _open = [];
    private readonly List<TcpServerPeer> _peers = [];
    /// <summary>
    /// A copy for Poll to loop over, because Exchange and handlers can change the peer list
    /// meanwhile.
    /// </summary>
    private readonly List<TcpServerPeer> _polled = [];
    /// <summary>
    /// An id enters only when it leaves the open peers, so each connection is reported as ended at
    /// most once.
    /// </summary>
    private readonly Queue<int> _ended = [];
    private Socket? _listener;
    private int _maxConnections;
    private int _lastConnectionId;

    public event Action<int>? OnServerConnected;

    /// <summary>
    /// The content lies in the peer's receive buffer, so a handler must copy what it keeps.
    /// </summary>
    public event Action<int, int, ArraySegment<byte>>? OnServerDataReceived;

    public event Action<int, Exception>? OnServerError;

    public event Action<int>? OnServerDisconnected;

    public bool ServerActive => _listener is not null;

    public bool ServerStart(int maxConnections, ushort port, bool isLoopback = false)
    {
        if (ServerActive)
            return false;

        var listener = isLoopback ? new Socket(AddressFamily.InterNetwork, SocketType.Stream, ProtocolType.Tcp) : new Socket(SocketType.Stream, ProtocolType.Tcp);
        try
        {
            // Without loopback, an IPv6 socket made this way also takes IPv4 clients.
            listener.Bind(new IPEndPoint(isLoopback ? IPAddress.Loopback : Socket.OSSupportsIPv6 ? IPAddress.IPv6Any : IPAddress.Any, port));
            listener.Listen(maxConnections);
        }
        catch (SocketException)
        {
            listener.Dispose();
            return false;
        }

        _maxConnections = maxConnections;
        _listener = listener;
        return true;
    }

    public bool ServerSend(int connectionId, int channelId, ReadOnlySpan<byte> data)
    {
        // A valid channel number is also a message kind, which the cast below relies on. True
        // means queued, not delivered.
        if (!TransportLimits.Allow(channelId, data.Length) || !_open.TryGetValue(connectionId, out var peer))
            return false;

        peer.Link.Write((TcpFrameKind)channelId, data);
        return true;
    }

    public bool ServerDisconnect(int connectionId)
    {
        if (!_open.Remove(connectionId, out var peer))
            return false;

        // The peer stays in the list until the client hangs up or three seconds pass, so that the
        // farewell can still arrive.
        peer.Close();
        _ended.Enqueue(connectionId);
        return true;
    }

    public string ServerGetClientAddress(int connectionId) =>
        _open.TryGetValue(connectionId, out var peer) ? peer.Link.Address : string.Empty;

    public void ServerStop(bool graceful = true)
    {
        if (_listener is not { } listener)
            return;

        // This makes ServerActive false, so a poll that is under way reads no further frames.
        _listener = null;
        listener.Dispose();
        if (graceful)
            WaitForFarewells();

        foreach (var peer in _peers)
            peer.Link.Dispose();

        _peers.Clear();
        _open.Clear();
        // A stop raises no disconnect events, not even for ids already queued.
        _ended.Clear();
    }

    public void Poll()
    {
        if (!ServerActive)
            return;

        AcceptWaiting();
        _polled.Clear();
        _polled.AddRange(_peers);
        foreach (var peer in _polled)
            Exchange(peer);

        while (_ended.TryDequeue(out var connectionId))
            OnServerDisconnected?.Invoke(connectionId);
    }

    public void Flush()
    {
        foreach (var peer in _peers)
            peer.Link.Flush();
    }

    public void Dispose() => ServerStop(graceful: false);

    private void AcceptWaiting()
    {
        // Polling with no wait ensures that a connection is pending, as Accept would otherwise
        // block.
        while (_listener!.Poll(0, SelectMode.SelectRead) && MakeRoom())
        {
            try
            {
                // The id is counted up only after Accept succeeds, and goes on counting after a
                // restart.
                _peers.Add(new TcpServerPeer(new TcpLink(_listener.Accept(), isToClient: true), ++_lastConnectionId));
            }
            catch (SocketException)
            {
                // The client has closed the connection before it was accepted.
            }
        }
    }

    /// <summary>
    /// Makes room for a new socket. Every client has a minimum time for its greeting; until then, further ones wait in the system's queue.
    /// </summary>
    private bool MakeRoom()
    {
        // With 199 such peers there is room; with 200, one that has had over 250 ms must go, or
        // accepting pauses until a later poll.
        var others = _peers.FindAll(static peer => !peer.IsOpen);
        if (others.Count < MostWithoutPlayer)
            return true;

        var leaving = Strangers.FindWhoGivesWay(others, MostWithoutPlayer - 1, static peer => peer.Origin)!;
        if (!leaving.HadTimeToGreet)
            return false;

        leaving.Link.Dispose();
        return _peers.Remove(leaving);
    }

    private void Exchange(TcpServerPeer peer)
    {
        peer.Link.Receive();
        // A broken link can still hold complete frames, so they are read before the peer is
        // removed.
        while (ServerActive && peer.Link.TryRead(out var frame))
            Take(peer, frame);

        if (peer is { IsOpen: true, Link.Failure: { } failure })
            OnServerError?.Invoke(peer.ConnectionId, failure);

        peer.Link.Flush();
        // After a stop by a handler, the peer is already disposed and must not be queued as ended.
        if (!ServerActive || !(peer.Link.IsBroken || peer.IsOverdue))
            return;

        peer.Link.Dispose();
        _peers.Remove(peer);
        if (_open.Remove(peer.ConnectionId))
            _ended.Enqueue(peer.ConnectionId);
    }

    private void Take(TcpServerPeer peer, in TcpFrame frame)
    {
        // Frames that do not suit the peer's state, such as messages before the greeting or after
        // a disconnect, are dropped silently.
        if (frame.IsMessage && peer.IsOpen)
            OnServerDataReceived?.Invoke(peer.ConnectionId, (int)frame.Kind, frame.Content);
        else if (frame.Kind == TcpFrameKind.Ping && peer.IsOpen)
            peer.Link.Write(TcpFrameKind.Pong, frame.Content);
        else if (frame.Kind == TcpFrameKind.Hello && !peer.HasGreeted)
            Welcome(peer, frame.Content);
    }

    private void Welcome(TcpServerPeer peer, ReadOnlySpan<byte> greeting)
    {
        if (!greeting.SequenceEqual(TcpGreeting.Content) || _open.Count >= _maxConnections)
        {
            peer.Close();
            return;
        }

        // The peer is registered and its welcome queued before the event, so a handler can send or
        // disconnect at once.
        _open.Add(peer.ConnectionId, peer);
        peer.Open();
        OnServerConnected?.Invoke(peer.ConnectionId);
    }

    private void WaitForFarewells()
    {
        foreach (var peer in _peers)
            peer.Close();

        var start = Stopwatch.GetTimestamp();
        // Receiving is what notices that a client has hung up; the caller is blocked for about
        // half a second at most.
        while (_peers.Exists(static peer => !peer.Link.IsBroken) && Stopwatch.GetElapsedTime(start) < FarewellTime)
        {
            foreach (var peer in _peers)
            {
                peer.Link.Flush();
                peer.Link.ReceiveNothing();
            }

            Thread.Sleep(5);
        }
    }
}
