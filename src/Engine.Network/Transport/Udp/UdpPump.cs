using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using LiteNetLib;

namespace Engine.Network;

/// <summary>
/// Runs the network library of a server on the server's own thread, once a frame. Threads that wake for every packet would cost a full
/// match a tenth more processor time.
/// </summary>
/// <remarks>
/// While that thread is busy, for example with loading an arena, a substitute thread receives, acknowledges and keeps connections alive.
/// The library may therefore call from either thread; its events wait for <see cref="Poll"/>.
/// </remarks>
/// <param name="listener">Receives the events, inside <see cref="Poll"/>.</param>
internal sealed class UdpPump(UdpListener listener) : UdpListener
{
    /// <summary>
    /// Milliseconds without a <see cref="Flush"/> after which the substitute thread takes over. Until then, the socket's buffer holds the
    /// packets of all clients.
    /// </summary>
    private const int MillisecondsToTakeOver = 100;

    /// <summary>Milliseconds between the updates of the substitute thread.</summary>
    private const int Interval = 10;

    /// <summary>
    /// Replaces both values while no client is connected: a waiting server runs few frames, but a new client needs two quick answers to
    /// connect.
    /// </summary>
    private const int RestingInterval = 50;

    private readonly object _gate = new();
    private readonly ConcurrentQueue<Arrival> _arrivals = [];
    private NetManager? _manager;
    private long _updatedAt;
    private long _flushedAt;

    public bool IsActive => _manager is not null;

    public int ConnectedPeers => _manager?.ConnectedPeersCount ?? 0;

    /// <summary>Whether no client is connected.</summary>
    public bool IsResting { get; set; }

    /// <summary>Called at once, on the receiving thread, when the address of a client has changed.</summary>
    public required Action<NetPeer> Moved { private get; init; }

    /// <summary>Starts the library; false when the port is not available.</summary>
    public bool Start(NetManager manager, IPAddress address, IPAddress addressV6, ushort port)
    {
        if (!manager.StartInManualMode(address, addressV6, port))
            return false;

        _manager = manager;
        _updatedAt = Stopwatch.GetTimestamp();

        // The main thread has not called Flush yet and may never do so, so the substitute thread starts at once.
        _flushedAt = 0;
        new Thread(() => StandIn(manager)) { IsBackground = true, Name = "Network stand-in" }.Start();
        return true;
    }

    public void Stop(bool graceful)
    {
        lock (_gate)
        {
            _manager?.Stop(sendDisconnectMessages: graceful);
            _manager = null;
            _arrivals.Clear();
            Monitor.Pulse(_gate);
        }
    }

    /// <summary>Runs an action that uses the library's list of connections, under the lock that both threads share.</summary>
    public T Run<T>(Func<T> action)
    {
        lock (_gate)
            return action();
    }

    /// <summary>Receives packets, and raises the events for everything that has arrived since the last call.</summary>
    public void Poll()
    {
        lock (_gate)
            _manager?.PollEvents();

        while (_arrivals.TryDequeue(out var arrival))
            Report(arrival);
    }

    /// <summary>Sends queued packets, and repeats those that were not acknowledged.</summary>
    public void Flush()
    {
        lock (_gate)
        {
            _flushedAt = Environment.TickCount64;
            Update();
        }
    }

    public override void OnConnectionRequest(ConnectionRequest request) => _arrivals.Enqueue(new Arrival { Request = request });

    public override void OnPeerConnected(NetPeer peer) => _arrivals.Enqueue(new Arrival { Peer = peer, IsConnected = true });

    public override void OnPeerDisconnected(NetPeer peer, DisconnectInfo disconnectInfo) => _arrivals.Enqueue(new Arrival { Peer = peer });

    public override void OnNetworkReceive(NetPeer peer, NetPacketReader reader, byte channelNumber, DeliveryMethod deliveryMethod) =>
        _arrivals.Enqueue(new Arrival { Peer = peer, Packet = reader, Channel = channelNumber, Method = deliveryMethod });

    public override void OnPeerAddressChanged(NetPeer peer, IPEndPoint previousAddress) => Moved(peer);

    private void Report(in Arrival arrival)
    {
        if (arrival.Request is { } request)
        {
            listener.OnConnectionRequest(request);
        }
        else if (arrival.Packet is { } packet)
        {
            listener.OnNetworkReceive(arrival.Peer!, packet, arrival.Channel, arrival.Method);
            packet.Recycle();
        }
        else if (arrival.IsConnected)
        {
            listener.OnPeerConnected(arrival.Peer!);
        }
        else
        {
            listener.OnPeerDisconnected(arrival.Peer!, default);
        }
    }

    private void Update()
    {
        var now = Stopwatch.GetTimestamp();
        _manager?.ManualUpdate((float)Stopwatch.GetElapsedTime(_updatedAt, now).TotalMilliseconds);
        _updatedAt = now;
    }

    private void StandIn(NetManager manager)
    {
        lock (_gate)
        {
            while (_manager == manager)
            {
                var (patience, interval) = IsResting ? (RestingInterval, RestingInterval) : (MillisecondsToTakeOver, Interval);
                var left = _flushedAt + patience - Environment.TickCount64;
                if (left <= 0)
                {
                    Guard.Run(manager.PollEvents);
                    Guard.Run(Update);
                }

                Monitor.Wait(_gate, (int)Math.Max(left, interval));
            }
        }
    }

    /// <summary>An event of the library: a connection request, a packet, or the start or end of a connection.</summary>
    private readonly struct Arrival
    {
        public ConnectionRequest? Request { get; init; }

        public NetPeer? Peer { get; init; }

        public NetPacketReader? Packet { get; init; }

        public byte Channel { get; init; }

        public DeliveryMethod Method { get; init; }

        public bool IsConnected { get; init; }
    }
}
