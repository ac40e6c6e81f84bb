using System.Runtime.InteropServices;
using Thicket.Play;

namespace Benchmarks.Match;

/// <summary>Matches of bots whose ticks are measured.</summary>
internal sealed partial class HeadlessMatch : BotMatch
{
    private const int ThreadClock = 3;

    /// <summary>Runs one tick and returns its processor time in milliseconds; time for other programs does not count.</summary>
    public double MeasuredFrame()
    {
        var start = ThreadMilliseconds();
        Frame();
        return ThreadMilliseconds() - start;
    }

    /// <summary>The processor time of the calling thread so far.</summary>
    public static unsafe double ThreadMilliseconds()
    {
        var time = stackalloc long[2];
        _ = GetTime(ThreadClock, time);
        return time[0] * 1000.0 + time[1] / 1e6;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static unsafe partial int GetTime(int clock, long* secondsAndNanoseconds);
}
