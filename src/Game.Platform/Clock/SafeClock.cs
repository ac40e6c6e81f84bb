namespace Game.Platform.Clock;

/// <summary>The server's time, carried on by the device's clock between two synchronisations: whatever belongs to the account ends by it.</summary>
/// <remarks>
/// Chests, offers, seasons, events, subscriptions, missions and clans ask this clock; the sales of crates ask <see cref="AppDateTime"/>,
/// and what is due once a day where the player lives asks <see cref="Time.LocalNow"/>. What is on screen follows each of them.
/// </remarks>
public sealed class SafeClock
{
    private readonly Time _device = Runtime.Current.Time;
    private readonly IRealClock _real = Runtime.Current.Options.RealClock;
    private long _safeTimestamp;
    private long _systemTimestamp;

    /// <summary>When the server told its time, in seconds since the device was started; none before that.</summary>
    private double? _toldAt;

    /// <summary>Begins with the device's own time, until a server tells its.</summary>
    public SafeClock()
        : this(Runtime.Current.Time.UtcNow.TotalSeconds()) => _toldAt = null;

    /// <param name="safeTimestamp">The server's time, in Unix seconds.</param>
    /// <param name="arrival">The device's Unix seconds when it arrived; now, unless it had to wait for its use.</param>
    public SafeClock(long safeTimestamp, long? arrival = null) => SetServerTimestamp(safeTimestamp, arrival);

    /// <summary>Synchronises with the server's time, given in Unix seconds.</summary>
    /// <param name="arrival">The device's Unix seconds when it arrived; now, unless it had to wait for its use.</param>
    public void SetServerTimestamp(long safeTimestamp, long? arrival = null)
    {
        _safeTimestamp = safeTimestamp;
        _systemTimestamp = arrival ?? SystemTimestamp();
        _toldAt = _real.SecondsSinceBoot - (SystemTimestamp() - _systemTimestamp);
    }

    /// <summary>The device's time in Unix seconds.</summary>
    public long SystemTimestamp() => _device.UtcNow.TotalSeconds();

    /// <summary>The server's time in Unix seconds.</summary>
    public long Now() => SystemTimestamp() - _systemTimestamp + _safeTimestamp;

    /// <summary>The server's time whatever has become of the device's clock since; none before a server has told it.</summary>
    internal DateTime? FindServerTime() => _toldAt is { } toldAt ? DateTimeExtensions.FromEpoch(_safeTimestamp).AddSeconds(_real.SecondsSinceBoot - toldAt) : null;

    /// <summary>By how many seconds the device was ahead of the server at the last synchronisation.</summary>
    public long TimeOffset() => _systemTimestamp - _safeTimestamp;

    /// <summary>What is left until a moment in Unix seconds, which a text shows as "2 h 5 min"; nothing once it has come.</summary>
    public TimeSpan Until(long timestamp) => TimeSpan.FromSeconds(Math.Max(0, timestamp - Now()));

    /// <summary>The server's time as a UTC date.</summary>
    public DateTime GetDateTime() => DateTimeExtensions.FromEpoch(Now());
}
