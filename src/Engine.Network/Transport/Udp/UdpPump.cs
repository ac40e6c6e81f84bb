using System.Collections.Concurrent;
using System.Diagnostics;
using System.Net;
using LiteNetLib;

namespace Engine.Network;

/// <summary>Drives the library under a server: on the server's own thread, once a frame, because threads that wake for every packet cost a full match a tenth more.</summary>
/// <remarks>
/// While that thread is busy, loading an arena perhaps, a stand-in receives, acknowledges and keeps the connections alive.
/// So the library may call from either; what it reports waits for <see cref="Poll"/>.
/// </remarks>
/// <param name="listener">Hears what happened, inside <see cref="Poll"/>.</param>
internal sealed class UdpPump(UdpListener listener) : UdpListener
{
    /// <summary>Milliseconds without a flush after which the stand-in takes over: what clients send meanwhile fits into the socket.</summary>
    private const int Patience = 100;

    /// <summary>Milliseconds between its looks from then on.</summary>
    private const int Interval = 10;

    /// <summary>Both while nobody is connected: a server that waits for players has few frames, and who knocks needs two answers.</summary>
    private const int RestingInterval = 50;

    private readonly object _gate = new();
    private readonly ConcurrentQueue<Arrival> _arrivals = [];
    private NetManager? _manager;
    private long _updatedAt;
    private long _flushedAt;

    public bool IsActive => _manager is not null;

    public int ConnectedPeers => _manager?.ConnectedPeersCount ?? 0;

    /// <summary>Nobody is connected.</summary>
    public bool IsResting { get; set; }

    /// <summary>Hears at once, on whichever thread receives, of a client whose address has changed.</summary>
    public required Action<NetPeer> Moved { private get; init; }

    /// <summary>Begins with a library that has a free port; false when it has none.</summary>
    public bool Start(NetManager manager, IPAddress address, IPAddress addressV6, ushort port)
    {
        if (!manager.StartInManualMode(address, addressV6, port))
            return false;

        _manager = manager;
        _updatedAt = Stopwatch.GetTimestamp();

        // Nobody has flushed yet, and perhaps nobody ever will.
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

    /// <summary>Does what touches the library's list of connections, which only one thread may use at a time.</summary>
    public T Run<T>(Func<T> action)
    {
        lock (_gate)
            return action();
    }

    /// <summary>Receives, and reports everything that arrived since the last call.</summary>
    public void Poll()
    {
        lock (_gate)
            _manager?.PollEvents();

        while (_arrivals.TryDequeue(out var arrival))
            Report(arrival);
    }

    /// <summary>Sends what waits for it, and what has to be said again.</summary>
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
                var (patience, interval) = IsResting ? (RestingInterval, RestingInterval) : (Patience, Interval);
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

    /// <summary>Something that the library reported: a request, a packet, or that a connection began or ended.</summary>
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
