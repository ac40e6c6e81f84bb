namespace Engine.Network;

/// <summary>The server's clock in seconds, on the server itself and, as an estimate of its present time, on clients.</summary>
/// <remarks>
/// A client sends what <see cref="TryWritePing"/> writes, the server answers with <see cref="AnswerPing"/>, and the
/// client hands the answer to <see cref="ReadPong"/>; an unreliable channel serves best. The time never runs backwards.
/// </remarks>
/// <param name="clock">Seconds that pass evenly, from any origin.</param>
public sealed class NetworkTime(Func<double> clock)
{
    private const double PingInterval = 0.5;
    private const double FirstPingInterval = 0.1;
    private const int FirstPings = 10;

    /// <summary>By how much a second may be stretched or shortened to correct the estimate.</summary>
    private const double CorrectionRate = 0.1;

    /// <summary>An estimate that lags further behind than this jumps ahead.</summary>
    private const double JumpAhead = 0.25;

    private const double RoundTripSmoothing = 0.125;

    private readonly (double RoundTrip, double Offset)[] _samples = new (double, double)[16];
    private int _sampleCount;
    private int _pingCount;
    private double _nextPing;
    private double _offset;
    private double _wantedOffset;
    private double _correctedAt;

    /// <summary>Whether <see cref="Time"/> can be relied upon: on a client, from the first answer on.</summary>
    public bool IsSynchronised { get; private set; }

    /// <summary>Smoothed seconds from a ping to its answer, 0 while unknown.</summary>
    public double RoundTripTime { get; private set; }

    /// <summary>Seconds since the server last answered a ping.</summary>
    public double Silence => clock() - _correctedAt;

    /// <summary>The server's present time, 0 before a client knows it.</summary>
    public double Time => IsSynchronised ? TimeAt(clock()) : 0;

    /// <summary>Makes this clock the one that others follow, from 0 on.</summary>
    public void StartAsServer()
    {
        StartAsClient();
        _offset = _wantedOffset = -clock();
        IsSynchronised = true;
    }

    /// <summary>Forgets what is known and waits for a server's answers.</summary>
    public void StartAsClient()
    {
        _sampleCount = _pingCount = 0;
        _nextPing = double.NegativeInfinity;
        _correctedAt = clock();
        RoundTripTime = 0;
        IsSynchronised = false;
    }

    /// <summary>Writes a ping when one is due; ask every frame while connected.</summary>
    public bool TryWritePing(NetworkWriter writer)
    {
        var now = clock();
        if (now < _nextPing)
            return false;

        _nextPing = now + (_pingCount++ < FirstPings ? FirstPingInterval : PingInterval);
        writer.WriteDouble(now);
        return true;
    }

    /// <summary>Reads a client's ping and writes the answer to it.</summary>
    public void AnswerPing(NetworkReader ping, NetworkWriter pong)
    {
        pong.WriteDouble(ping.ReadDouble());
        pong.WriteDouble(Time);
    }

    /// <summary>Learns from the server's answer to a ping.</summary>
    public void ReadPong(NetworkReader pong)
    {
        var sentAt = pong.ReadDouble();
        var serverTime = pong.ReadDouble();
        var now = clock();
        var roundTrip = now - sentAt;
        if (!(roundTrip >= 0) || !double.IsFinite(serverTime))
            throw new WireException("The answer to a ping makes no sense.");

        RoundTripTime = _sampleCount == 0 ? roundTrip : double.Lerp(RoundTripTime, roundTrip, RoundTripSmoothing);
        _samples[_sampleCount++ % _samples.Length] = (roundTrip, serverTime + roundTrip / 2 - now);
        Correct(now, OffsetOfQuickestAnswer());
    }

    /// <summary>The quickest answer waited least anywhere, so halving its round trip errs least.</summary>
    private double OffsetOfQuickestAnswer()
    {
        var best = _samples[0];
        foreach (var sample in _samples.AsSpan(0, Math.Min(_sampleCount, _samples.Length)))
        {
            if (sample.RoundTrip < best.RoundTrip)
                best = sample;
        }

        return best.Offset;
    }

    private void Correct(double now, double wantedOffset)
    {
        var offset = TimeAt(now) - now;
        _offset = IsSynchronised && wantedOffset - offset <= JumpAhead ? offset : wantedOffset;
        _wantedOffset = wantedOffset;
        _correctedAt = now;
        IsSynchronised = true;
    }

    private double TimeAt(double now)
    {
        var most = CorrectionRate * (now - _correctedAt);
        return now + _offset + Math.Clamp(_wantedOffset - _offset, -most, most);
    }
}
