/*
 * Connects to a server over TCP without blocking the caller. An attempt runs from the opening of
 * the socket through a Hello to the server's Welcome, and only then does the client count as
 * connected. Poll drives all of this and is where events are raised; ClientConnect merely starts
 * the task, and ClientDisconnect resets the state silently. Every ending that the client did not
 * ask for goes through End.
 */
using System.Buffers.Binary;
using System.Net.Sockets;

namespace Engine.Network;

/// <summary>The client's side of the TCP transport.</summary>
internal sealed class TcpClientTransport : IClientTransport
{
    /// <summary>
    /// Covers the whole attempt, from opening the socket to the Welcome.
    /// </summary>
    private const int ConnectMilliseconds = 5000;
    private const int PingInterval = 500;

    private Task<Socket>? _connecting;
    private CancellationTokenSource? _patience;
    private TcpLink? _link;
    private long _startedAt;
    private long _nextPing;

    public event Action? OnClientConnected;

    public event Action<int, ArraySegment<byte>>? OnClientDataReceived;

    public event Action<Exception>? OnClientError;

    public event Action? OnClientDisconnected;

    public bool ClientConnected { get; private set; }

    public int ClientRtt { get; private set; }

    /// <summary>Always 0, because TCP repeats lost packets; a bad network only shows as a longer round-trip time.</summary>
    public int ClientLoss => 0;

    public void ClientConnect(string address, ushort port)
    {
        ClientDisconnect();
        _startedAt = Environment.TickCount64;
        _patience = new CancellationTokenSource();
        _connecting = HostConnection.Open(address, port, static _ => { }, _patience.Token);
    }

    public bool ClientSend(int channelId, ReadOnlySpan<byte> data)
    {
        if (!ClientConnected || !TransportLimits.Allow(channelId, data.Length, isToServer: true))
            return false;

        _link!.Write((TcpFrameKind)channelId, data);
        return true;
    }

    public void ClientDisconnect()
    {
        // Works in any state and raises no event. Setting _link to null also tells a running
        // Exchange that its link is out of date.
        _patience?.Cancel();
        if (_connecting is { } connecting)
            HostConnection.Drop(connecting);

        _link?.Dispose();
        _link = null;
        _connecting = null;
        ClientConnected = false;
        ClientRtt = 0;
    }

    public void Poll()
    {
        if (_connecting is { IsCompleted: true } connecting)
            Greet(connecting);

        if (_link is { } link)
            Exchange(link);

        // Checked after Exchange, so a Welcome read in this very call still counts. The test for a
        // task or link keeps an idle client from reporting a timeout.
        if ((_connecting is not null || _link is not null) && !ClientConnected && Environment.TickCount64 - _startedAt > ConnectMilliseconds)
            End(new TimeoutException("The server does not answer."));
    }

    public void Flush() => _link?.Flush();

    public void Dispose() => ClientDisconnect();

    private void Greet(Task<Socket> connected)
    {
        _connecting = null;
        if (connected.Exception is { } failure)
        {
            // Unwraps the task's AggregateException, so that handlers see the actual cause.
            End(failure.GetBaseException());
            return;
        }

        _link = new TcpLink(connected.Result, isToClient: false);
        _link.Write(TcpFrameKind.Hello, TcpGreeting.Content);
        _link.Flush();
    }

    private void Exchange(TcpLink link)
    {
        link.Receive();
        // A handler may disconnect or reconnect while frames are being read. The comparison then
        // stops the loop, and the test after it leaves the new state alone.
        while (link == _link && link.TryRead(out var frame))
            Take(frame);

        if (link != _link)
            return;

        // Tested only after reading, so that frames which arrived before the break are still
        // delivered.
        if (link.IsBroken)
            End(link.Failure ?? new IOException("The server closed the connection.") as Exception);
        else
            KeepAlive(link);
    }

    private void Take(in TcpFrame frame)
    {
        switch (frame.Kind)
        {
            case TcpFrameKind.Welcome when !ClientConnected:
                ClientConnected = true;
                OnClientConnected?.Invoke();
                break;
            // The number of a channel's frame kind is the channel id, as ClientSend writes it.
            case <= TcpFrameKind.LastChannel when ClientConnected:
                OnClientDataReceived?.Invoke((int)frame.Kind, frame.Content);
                break;
            case TcpFrameKind.Pong when frame.Content.Count == sizeof(long):
                // The answer carries the client's own tick count back, so the two clocks need not
                // agree. The result includes the wait until this Poll.
                var roundTrip = Environment.TickCount64 - BinaryPrimitives.ReadInt64LittleEndian(frame.Content);
                var measured = (int)Math.Clamp(roundTrip, 0, short.MaxValue);
                // Zero means not measured yet, so the first value is taken whole. Later ones count
                // for an eighth, with 4 added for rounding: 40 followed by 80 gives (280 + 80 + 4)
                // / 8 = 45.
                ClientRtt = ClientRtt == 0 ? measured : (ClientRtt * 7 + measured + 4) / 8;
                break;
            case TcpFrameKind.Farewell:
                // Before the Welcome this surfaces as an error with this text; afterwards only as
                // a disconnection.
                End(new IOException("The server refused the connection."));
                break;
        }
    }

    private void KeepAlive(TcpLink link)
    {
        var now = Environment.TickCount64;
        if (ClientConnected && now >= _nextPing)
        {
            _nextPing = now + PingInterval;
            Span<byte> content = stackalloc byte[sizeof(long)];
            BinaryPrimitives.WriteInt64LittleEndian(content, now);
            link.Write(TcpFrameKind.Ping, content);
        }

        // Runs even when no ping is due, so each Poll that keeps the link also flushes it.
        link.Flush();
    }

    private void End(Exception reason)
    {
        // Remembered first, because ClientDisconnect clears it. The reset precedes the event so
        // that a handler can reconnect at once without having its new attempt undone.
        var wasConnected = ClientConnected;
        ClientDisconnect();
        if (wasConnected)
            OnClientDisconnected?.Invoke();
        else
            OnClientError?.Invoke(reason);
    }
}
