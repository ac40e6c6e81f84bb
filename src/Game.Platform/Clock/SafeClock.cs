namespace Game.Platform.Clock;

/// <summary>The server's time, carried on by the device's clock between two synchronisations.</summary>
public sealed class SafeClock
{
    private readonly IRealClock _device = Runtime.Current.Options.RealClock;
    private long _safeTimestamp;
    private long _systemTimestamp;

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

    /// <summary>The server's time as a UTC date.</summary>
    public DateTime GetDateTime() => DateTimeExtensions.FromEpoch(Now());
}
