namespace Game.Platform.Clock;

/// <summary>Conversions between dates and Unix time.</summary>
public static class DateTimeExtensions
{
    /// <summary>Whole milliseconds since the start of 1970 in the date's own zone.</summary>
    public static long ToMillis(this DateTime date) => (date.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerMillisecond;

    /// <summary>Whole seconds since the start of 1970 in the date's own zone.</summary>
    public static long ToEpoch(this DateTime date) => date.ToMillis() / 1000;

    public static DateTime FromEpoch(long seconds) => DateTime.UnixEpoch.AddSeconds(seconds);
}
