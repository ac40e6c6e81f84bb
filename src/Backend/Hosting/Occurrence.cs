using System.Globalization;

namespace Backend.Hosting;

/// <summary>One period of something that recurs, such as an event, at the same time for all players. Times are in Unix seconds.</summary>
/// <param name="Id">The number of the period.</param>
internal sealed record Occurrence(string Id, long Start, long End)
{
    private const long Hour = 60 * 60;

    public long Length => End - Start;

    /// <summary>When the next period begins; null if the length is 0 hours.</summary>
    public static long? FindNext(long time, uint hours, uint pauseHours = 0) => hours == 0 ? null : (time / ((hours + pauseHours) * Hour) + 1) * (hours + pauseHours) * Hour;

    /// <summary>The period that runs at a time; null during a pause.</summary>
    /// <param name="delayHours">Shifts the periods, so that two series of equal length do not begin together.</param>
    public static Occurrence? At(long time, uint hours, uint pauseHours = 0, uint delayHours = 0)
    {
        if (hours == 0)
            return null;

        var (turn, passed) = Math.DivRem(time - delayHours * Hour, (hours + pauseHours) * Hour);
        return passed < hours * Hour ? new Occurrence(turn.ToString(CultureInfo.InvariantCulture), time - passed, time - passed + hours * Hour) : null;
    }
}
