using System.Globalization;

namespace Backend.Hosting;

/// <summary>One turn of something that comes again and again, for everybody at the same time. Times are Unix seconds.</summary>
/// <param name="Id">The number of the turn.</param>
internal sealed record Occurrence(string Id, long Start, long End)
{
    private const long Hour = 60 * 60;

    public long Length => End - Start;

    /// <summary>When the next turn begins; never for what has none.</summary>
    public static long? FindNext(long time, uint hours, uint pauseHours = 0) => hours == 0 ? null : (time / ((hours + pauseHours) * Hour) + 1) * (hours + pauseHours) * Hour;

    /// <summary>The turn that runs at a moment; none in a pause.</summary>
    /// <param name="delayHours">Keeps apart what comes equally often.</param>
    public static Occurrence? At(long time, uint hours, uint pauseHours = 0, uint delayHours = 0)
    {
        if (hours == 0)
            return null;

        var (turn, passed) = Math.DivRem(time - delayHours * Hour, (hours + pauseHours) * Hour);
        return passed < hours * Hour ? new Occurrence(turn.ToString(CultureInfo.InvariantCulture), time - passed, time - passed + hours * Hour) : null;
    }
}
