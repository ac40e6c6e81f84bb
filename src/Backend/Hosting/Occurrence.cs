using System.Globalization;

namespace Backend.Hosting;

/// <summary>One turn of something that comes again and again, for everybody at the same time. Times are Unix seconds.</summary>
/// <param name="Id">The number of the turn.</param>
internal sealed record Occurrence(string Id, long Start, long End)
{
    private const long Hour = 60 * 60;

    public long Length => End - Start;

    /// <summary>The turn that runs at a moment; none in a pause.</summary>
    public static Occurrence? At(long time, uint hours, uint pauseHours = 0)
    {
        if (hours == 0)
            return null;

        var (turn, passed) = Math.DivRem(time, (hours + pauseHours) * Hour);
        return passed < hours * Hour ? new Occurrence(turn.ToString(CultureInfo.InvariantCulture), time - passed, time - passed + hours * Hour) : null;
    }
}
