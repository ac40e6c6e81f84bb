using System.Buffers.Binary;
using System.Net.Sockets;

namespace Engine.Network;

/// <summary>The client's side of the TCP transport.</summary>
internal sealed class TcpClientTransport : IClientTransport
{
    private const int ConnectTime = 5000;
    private const int PingInterval = 500;

    private Socket? _socket;
    private Task<Exception?>? _connecting;
    private TcpLink? _link;
    private long _startedAt;
    private long _nextPing;

    public event Action? OnClientConnected;

    public event Action<int, ArraySegment<byte>>? OnClientDataReceived;

    public event Action<Exception>? OnClientError;

    public event Action? OnClientDisconnected;

    public bool ClientConnected { get; private set; }

    public int ClientRtt { get; private set; }

    /// <summary>Nothing that TCP carries is ever lost; trouble shows as round-trip time.</summary>
    public int ClientLoss => 0;

    public void ClientConnect(string address, ushort port)
    {
        ClientDisconnect();
        _startedAt = Environment.TickCount64;
        _socket = new Socket(SocketType.Stream, ProtocolType.Tcp);
        _connecting = ConnectAsync(_socket, address, port);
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
        _link?.Dispose();
        _socket?.Dispose();
        _link = null;
        _socket = null;
        _connecting = null;
        ClientConnected = false;
        ClientRtt = 0;
    }

    public void Poll()
    {
        if (_connecting is { IsCompleted: true } connecting)
            Greet(connecting.Result);

        if (_link is { } link)
            Exchange(link);

        if (_socket is not null && !ClientConnected && Environment.TickCount64 - _startedAt > ConnectTime)
            End(new TimeoutException("The server does not answer."));
    }

    public void Flush() => _link?.Flush();

    public void Dispose() => ClientDisconnect();

    private static async Task<Exception?> ConnectAsync(Socket socket, string address, ushort port)
    {
        try
        {
            await socket.ConnectAsync(address, port).ConfigureAwait(false);
            return null;
        }
        catch (Exception exception) when (exception is SocketException or ObjectDisposedException or ArgumentException)
        {
            return exception;
        }
    }

    private void Greet(Exception? failure)
    {
        _connecting = null;
        if (failure is not null)
        {
            End(failure);
            return;
        }

        _link = new TcpLink(_socket!, isToClient: false);
        _link.Write(TcpFrameKind.Hello, TcpGreeting.Content);
        _link.Flush();
    }

    private void Exchange(TcpLink link)
    {
        link.Receive();
        while (link == _link && link.TryRead(out var frame))
            Take(frame);

        if (link != _link)
            return;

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
            case <= TcpFrameKind.LastChannel when ClientConnected:
                OnClientDataReceived?.Invoke((int)frame.Kind, frame.Content);
                break;
            case TcpFrameKind.Pong when frame.Content.Count == sizeof(long):
                var roundTrip = Environment.TickCount64 - BinaryPrimitives.ReadInt64LittleEndian(frame.Content);
                var measured = (int)Math.Clamp(roundTrip, 0, short.MaxValue);
                ClientRtt = ClientRtt == 0 ? measured : (ClientRtt * 7 + measured + 4) / 8;
                break;
            case TcpFrameKind.Farewell:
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

        link.Flush();
    }

    private void End(Exception reason)
    {
        var wasConnected = ClientConnected;
        ClientDisconnect();
        if (wasConnected)
            OnClientDisconnected?.Invoke();
        else
            OnClientError?.Invoke(reason);
    }
}
