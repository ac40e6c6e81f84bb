using System.Net;
using System.Net.Sockets;

namespace Engine.Network;

/// <summary>Exchanges frames over one connected socket without blocking.</summary>
internal sealed class TcpLink : IDisposable
{
    /// <summary>The maximum number of unsent bytes; a peer that reads more slowly is disconnected.</summary>
    private const int MostUnsent = 512 * 1024;

    /// <summary>The maximum number of bytes received in one call, so that a flood from one peer does not delay the others.</summary>
    private const int MostReceived = 64 * 1024;

    private static readonly TimeSpan SilenceLimit = TimeSpan.FromSeconds(20);

    private readonly Socket _socket;
    private readonly bool _isToClient;
    private readonly StreamBuffer _incoming = new();
    private readonly StreamBuffer _outgoing = new();
    private long _lastReceived = Environment.TickCount64;

    public TcpLink(Socket socket, bool isToClient)
    {
        (_socket, _isToClient) = (socket, isToClient);
        _socket.Blocking = false;
        _socket.NoDelay = true;
        Address = (socket.RemoteEndPoint as IPEndPoint)?.Address.ToString() ?? string.Empty;
    }

    public string Address { get; }

    /// <summary>Whether the connection has ended or failed; frames that arrived before can still be read.</summary>
    public bool IsBroken { get; private set; }

    /// <summary>The error in the received data, if there was one.</summary>
    public WireException? Failure { get; private set; }

    public void Write(TcpFrameKind kind, ReadOnlySpan<byte> content = default)
    {
        if (IsBroken)
            return;

        TcpFrame.Write(_outgoing, kind, content);
        IsBroken = _outgoing.Count > MostUnsent;
    }

    public void Flush()
    {
        while (!IsBroken && _outgoing.Count > 0)
        {
            var sent = _socket.Send(_outgoing.Waiting, SocketFlags.None, out var error);
            if (error == SocketError.WouldBlock)
                return;

            IsBroken = error != SocketError.Success;
            _outgoing.Remove(sent);
        }
    }

    /// <summary>Receives the available data.</summary>
    public void Receive()
    {
        for (var total = 0; !IsBroken && total < MostReceived;)
        {
            var count = _socket.Receive(_incoming.GetRoom(1024), SocketFlags.None, out var error);
            if (error == SocketError.WouldBlock)
                break;

            IsBroken = error != SocketError.Success || count == 0;
            _incoming.Add(count);
            _lastReceived = Environment.TickCount64;
            total += count;
        }

        IsBroken |= Environment.TickCount64 - _lastReceived > SilenceLimit.TotalMilliseconds;
    }

    /// <summary>Receives and discards the available data. With unread data, closing the socket would also discard what was sent.</summary>
    public void ReceiveNothing()
    {
        Receive();
        _incoming.Remove(_incoming.Count);
    }

    /// <summary>Reads the next frame if it is complete; invalid data breaks the connection.</summary>
    public bool TryRead(out TcpFrame frame)
    {
        frame = default;
        if (Failure is not null)
            return false;

        try
        {
            return TcpFrame.TryRead(_incoming, _isToClient, out frame);
        }
        catch (WireException exception)
        {
            Failure = exception;
            IsBroken = true;
            return false;
        }
    }

    public void Dispose()
    {
        Flush();
        IsBroken = true;
        _socket.Dispose();
    }
}
