namespace Game.Platform.Clock;

public static class DateTimeUtils
{
    /// <summary>Whole Unix seconds of a date, which is taken as UTC. Fractions are cut towards 1970.</summary>
    public static long TotalSeconds(this DateTime dateTime) =>
        (dateTime.Ticks - DateTime.UnixEpoch.Ticks) / TimeSpan.TicksPerSecond;
}
