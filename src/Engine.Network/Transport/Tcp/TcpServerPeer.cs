namespace Engine.Network;

/// <summary>One client of the TCP server, from its first byte until its socket is closed.</summary>
internal sealed class TcpServerPeer(TcpLink link, int connectionId)
{
    private const int TimeoutMilliseconds = 3000;
    private const int MillisecondsToGreet = 250;

    private readonly long _since = Environment.TickCount64;
    private long _deadline = Environment.TickCount64 + TimeoutMilliseconds;

    public TcpLink Link => link;

    public int ConnectionId => connectionId;

    /// <inheritdoc cref="Strangers.GetOrigin"/>
    public string Origin { get; } = Strangers.GetOrigin(link.Address);

    public bool HasGreeted { get; private set; }

    public bool HadTimeToGreet => Environment.TickCount64 - _since > MillisecondsToGreet;

    /// <summary>Whether the client has sent its greeting and is not being disconnected.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Whether the client has not sent its greeting in time, or has not left in time after it was told to.</summary>
    public bool IsOverdue => !IsOpen && Environment.TickCount64 > _deadline;

    public void Open()
    {
        HasGreeted = IsOpen = true;
        link.Write(TcpFrameKind.Welcome);
    }

    /// <summary>
    /// Sends a farewell after everything sent before. The client then closes the connection, or is disconnected after a timeout.
    /// </summary>
    public void Close()
    {
        HasGreeted = true;
        IsOpen = false;
        _deadline = Environment.TickCount64 + TimeoutMilliseconds;
        link.Write(TcpFrameKind.Farewell);
        link.Flush();
    }
}
