namespace Game.Platform.Clock;

/// <summary>The server's time, carried on by the device's clock between two synchronisations: whatever belongs to the account ends by it.</summary>
/// <remarks>
/// Chests, offers, seasons, events, subscriptions, missions and clans ask this clock; the sales of crates ask <see cref="AppDateTime"/>,
/// and what is due once a day where the player lives asks <see cref="Time.LocalNow"/>. What is on screen follows each of them.
/// </remarks>
public sealed class SafeClock
{
    private readonly Time _device = Runtime.Current.Time;
    private long _safeTimestamp;
    private long _systemTimestamp;

    /// <summary>Begins with the device's own time, until a server tells its.</summary>
    public SafeClock()
        : this(Runtime.Current.Time.UtcNow.TotalSeconds())
    {
    }

    /// <param name="safeTimestamp">The server's time, in Unix seconds.</param>
    /// <param name="arrival">The device's Unix seconds when it arrived; now, unless it had to wait for its use.</param>
    public SafeClock(long safeTimestamp, long? arrival = null) => SetServerTimestamp(safeTimestamp, arrival);

    /// <summary>Synchronises with the server's time, given in Unix seconds.</summary>
    /// <param name="arrival">The device's Unix seconds when it arrived; now, unless it had to wait for its use.</param>
    public void SetServerTimestamp(long safeTimestamp, long? arrival = null)
    {
        _safeTimestamp = safeTimestamp;
        _systemTimestamp = arrival ?? SystemTimestamp();
    }

    /// <summary>The device's time in Unix seconds.</summary>
    public long SystemTimestamp() => _device.UtcNow.TotalSeconds();

    /// <summary>The server's time in Unix seconds.</summary>
    public long Now() => SystemTimestamp() - _systemTimestamp + _safeTimestamp;

    /// <summary>By how many seconds the device was ahead of the server at the last synchronisation.</summary>
    public long TimeOffset() => _systemTimestamp - _safeTimestamp;

    /// <summary>What is left until a moment in Unix seconds, which a text shows as "2 h 5 min"; nothing once it has come.</summary>
    public TimeSpan Until(long timestamp) => TimeSpan.FromSeconds(Math.Max(0, timestamp - Now()));

    /// <summary>The server's time as a UTC date.</summary>
    public DateTime GetDateTime() => DateTimeExtensions.FromEpoch(Now());
}
