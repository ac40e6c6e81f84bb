namespace Game.Platform.Clock;

/// <summary>The server's time, carried on by the device's clock between two synchronisations.</summary>
public sealed class SafeClock
{
    private readonly IRealClock _device = Runtime.Current.Options.RealClock;
    private long _safeTimestamp;
    private long _systemTimestamp;

    /// <param name="safeTimestamp">The server's time now, in Unix seconds.</param>
    public SafeClock(long safeTimestamp) => SetServerTimestamp(safeTimestamp);

    /// <summary>Synchronises with the server's time, given in Unix seconds, at the moment it arrives.</summary>
    public void SetServerTimestamp(long safeTimestamp)
    {
        _safeTimestamp = safeTimestamp;
        _systemTimestamp = SystemTimestamp();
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
