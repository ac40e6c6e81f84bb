namespace Game.Platform.Clock;

/// <summary>
/// The account server's time, continued by the device's clock between two synchronisations. Everything in the account expires by it.
/// </summary>
/// <remarks>
/// Chests, offers, seasons, events, subscriptions, missions and clans use this clock. The sales of crates use <see cref="AppDateTime"/>,
/// and everything that is due once a day in the player's time zone uses <see cref="Time.LocalNow"/>. Bindings follow all three.
/// </remarks>
public sealed class SafeClock
{
    private const int SecondsBetweenAttempts = 60;

    private readonly Time _device = Runtime.Current.Time;
    private readonly IRealClock _real = Runtime.Current.Options.RealClock;
    private long _safeTimestamp;

    /// <summary>
    /// The device's time when the server's time arrived, with its fractions: without them this clock could be ahead of the server, which would
    /// then refuse a request as too early.
    /// </summary>
    private DateTime _arrival;

    /// <summary>When the server's time arrived, in seconds since the device was started; none before that.</summary>
    private double? _toldAt;

    /// <summary>Starts with the device's own time, until a server has sent its time.</summary>
    public SafeClock()
        : this(Runtime.Current.Time.UtcNow.TotalSeconds(), DateTimeExtensions.FromEpoch(Runtime.Current.Time.UtcNow.TotalSeconds())) => _toldAt = null;

    /// <param name="safeTimestamp">The server's time, in Unix seconds.</param>
    /// <param name="arrival">The device's time at its arrival; by default now. Needed if the message was processed later.</param>
    public SafeClock(long safeTimestamp, DateTime? arrival = null) => SetServerTimestamp(safeTimestamp, arrival);

    /// <summary>Synchronises with the server's time, given in Unix seconds.</summary>
    /// <param name="arrival">The device's time at its arrival; by default now. Needed if the message was processed later.</param>
    public void SetServerTimestamp(long safeTimestamp, DateTime? arrival = null)
    {
        _safeTimestamp = safeTimestamp;
        _arrival = arrival ?? _device.UtcNow;
        _toldAt = _real.SecondsSinceBoot - (_device.UtcNow - _arrival).TotalSeconds;
    }

    /// <summary>The device's time in Unix seconds.</summary>
    public long SystemTimestamp() => _device.UtcNow.TotalSeconds();

    /// <summary>The server's time in Unix seconds.</summary>
    public long Now() => _safeTimestamp + (long)Math.Floor((_device.UtcNow - _arrival).TotalSeconds);

    /// <summary>
    /// Changes once a minute while something is due that the server has to provide. A binding that reads it therefore retries its request,
    /// even after the server was unreachable.
    /// </summary>
    /// <returns>0 while nothing is due.</returns>
    public long GetTurnToAsk(bool isDue) => isDue ? Now() / SecondsBetweenAttempts + 1 : 0;

    /// <summary>The server's time, independent of changes to the device's clock; none before a server has sent it.</summary>
    internal DateTime? FindServerTime() => _toldAt is { } toldAt ? DateTimeExtensions.FromEpoch(_safeTimestamp).AddSeconds(_real.SecondsSinceBoot - toldAt) : null;

    /// <summary>By how many seconds the device was ahead of the server at the last synchronisation.</summary>
    public long TimeOffset() => _arrival.TotalSeconds() - _safeTimestamp;

    /// <summary>The time until a moment in Unix seconds; zero if that has passed. Texts show it as "2 h 5 min".</summary>
    public TimeSpan Until(long timestamp) => TimeSpan.FromSeconds(Math.Max(0, timestamp - Now()));

    /// <summary>The server's time as a UTC date.</summary>
    public DateTime GetDateTime() => DateTimeExtensions.FromEpoch(Now());
}
