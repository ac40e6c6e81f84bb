namespace Game.Platform.Clock;

/// <summary>The server's time, carried on by the device's clock between two synchronisations: whatever belongs to the account ends by it.</summary>
/// <remarks>
/// Chests, offers, seasons, events, subscriptions, missions and clans ask this clock; the sales of crates ask <see cref="AppDateTime"/>,
/// and what is due once a day where the player lives asks <see cref="Time.LocalNow"/>. What is on screen follows each of them.
/// </remarks>
public sealed class SafeClock
{
    private const int SecondsBetweenAttempts = 60;

    private readonly Time _device = Runtime.Current.Time;
    private readonly IRealClock _real = Runtime.Current.Options.RealClock;
    private long _safeTimestamp;

    /// <summary>The device's time when the server told its own. Its fractions count: the server has lived through all that is passed here, and refuses nothing as too early.</summary>
    private DateTime _arrival;

    /// <summary>When the server told its time, in seconds since the device was started; none before that.</summary>
    private double? _toldAt;

    /// <summary>Begins with the device's own time, until a server tells its.</summary>
    public SafeClock()
        : this(Runtime.Current.Time.UtcNow.TotalSeconds(), DateTimeExtensions.FromEpoch(Runtime.Current.Time.UtcNow.TotalSeconds())) => _toldAt = null;

    /// <param name="safeTimestamp">The server's time, in Unix seconds.</param>
    /// <param name="arrival">The device's time when it arrived; now, unless it had to wait for its use.</param>
    public SafeClock(long safeTimestamp, DateTime? arrival = null) => SetServerTimestamp(safeTimestamp, arrival);

    /// <summary>Synchronises with the server's time, given in Unix seconds.</summary>
    /// <param name="arrival">The device's time when it arrived; now, unless it had to wait for its use.</param>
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

    /// <summary>Changes once a minute as long as something is due that only the server can give. Who follows it asks until he has it, also if the server was away.</summary>
    /// <returns>0 while nothing is due.</returns>
    public long GetTurnToAsk(bool isDue) => isDue ? Now() / SecondsBetweenAttempts + 1 : 0;

    /// <summary>The server's time whatever has become of the device's clock since; none before a server has told it.</summary>
    internal DateTime? FindServerTime() => _toldAt is { } toldAt ? DateTimeExtensions.FromEpoch(_safeTimestamp).AddSeconds(_real.SecondsSinceBoot - toldAt) : null;

    /// <summary>By how many seconds the device was ahead of the server at the last synchronisation.</summary>
    public long TimeOffset() => _arrival.TotalSeconds() - _safeTimestamp;

    /// <summary>What is left until a moment in Unix seconds, which a text shows as "2 h 5 min"; nothing once it has come.</summary>
    public TimeSpan Until(long timestamp) => TimeSpan.FromSeconds(Math.Max(0, timestamp - Now()));

    /// <summary>The server's time as a UTC date.</summary>
    public DateTime GetDateTime() => DateTimeExtensions.FromEpoch(Now());
}
