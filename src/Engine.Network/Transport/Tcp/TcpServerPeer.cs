namespace Engine.Network;

/// <summary>One client of the TCP server, from the first byte until its socket is closed.</summary>
internal sealed class TcpServerPeer(TcpLink link, int connectionId)
{
    private const int PatienceTime = 3000;
    private const int TimeToGreet = 250;

    private readonly long _since = Environment.TickCount64;
    private long _deadline = Environment.TickCount64 + PatienceTime;

    public TcpLink Link => link;

    public int ConnectionId => connectionId;

    /// <inheritdoc cref="Strangers.GetOrigin"/>
    public string Origin { get; } = Strangers.GetOrigin(link.Address);

    public bool HasGreeted { get; private set; }

    public bool HadTimeToGreet => Environment.TickCount64 - _since > TimeToGreet;

    /// <summary>The client has greeted and takes part.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>The client never greeted, or stays although it was told to go.</summary>
    public bool IsOverdue => !IsOpen && Environment.TickCount64 > _deadline;

    public void Open()
    {
        HasGreeted = IsOpen = true;
        link.Write(TcpFrameKind.Welcome);
    }

    /// <summary>Says goodbye after everything sent before; the client then closes, or has its time run out.</summary>
    public void Close()
    {
        HasGreeted = true;
        IsOpen = false;
        _deadline = Environment.TickCount64 + PatienceTime;
        link.Write(TcpFrameKind.Farewell);
        link.Flush();
    }
}
