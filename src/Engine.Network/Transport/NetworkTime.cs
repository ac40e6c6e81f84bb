namespace Engine.Network;

/// <summary>The server's clock in seconds: exact on the server, an estimate on clients.</summary>
/// <remarks>
/// A client sends the ping that <see cref="TryWritePing"/> writes, the server answers with <see cref="AnswerPing"/>, and the client
/// reads the answer with <see cref="ReadPong"/>. Use an unreliable channel, which does not delay messages. The time never runs backwards.
/// </remarks>
/// <param name="clock">A steady clock in seconds, from any origin.</param>
public sealed class NetworkTime(Func<double> clock)
{
    private const double PingInterval = 0.5;
    private const double FirstPingInterval = 0.1;
    private const int FirstPings = 10;

    /// <summary>The share by which a second may be stretched or shortened to correct the estimate.</summary>
    private const double CorrectionRate = 0.1;

    /// <summary>An estimate that is behind by more than this, in seconds, is corrected at once.</summary>
    private const double JumpAhead = 0.25;

    private const double RoundTripSmoothing = 0.125;

    private readonly (double RoundTrip, double Offset)[] _samples = new (double, double)[16];
    private int _sampleCount;
    private int _pingCount;
    private double _nextPing;
    private double _offset;
    private double _wantedOffset;
    private double _correctedAt;

    /// <summary>Whether <see cref="Time"/> is valid: on a client, after the first answer.</summary>
    public bool IsSynchronised { get; private set; }

    /// <summary>The smoothed round-trip time in seconds, 0 while unknown.</summary>
    public double RoundTripTime { get; private set; }

    /// <summary>Seconds since the server last answered a ping.</summary>
    public double Silence => clock() - _correctedAt;

    /// <summary>The server's present time; 0 while a client does not know it.</summary>
    public double Time => IsSynchronised ? TimeAt(clock()) : 0;

    /// <summary>Starts the server's clock at 0. Clients follow it.</summary>
    public void StartAsServer()
    {
        StartAsClient();
        _offset = _wantedOffset = -clock();
        IsSynchronised = true;
    }

    /// <summary>Resets the estimate and waits for answers of a server.</summary>
    public void StartAsClient()
    {
        _sampleCount = _pingCount = 0;
        _nextPing = double.NegativeInfinity;
        _correctedAt = clock();
        RoundTripTime = 0;
        IsSynchronised = false;
    }

    /// <summary>Writes a ping if one is due; call it in every frame while connected.</summary>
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

    /// <summary>Corrects the estimate by the server's answer to a ping.</summary>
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

    /// <summary>
    /// The clock offset by the answer with the shortest round trip. It was delayed least, so that half its round trip is the best estimate
    /// of the way back.
    /// </summary>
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
