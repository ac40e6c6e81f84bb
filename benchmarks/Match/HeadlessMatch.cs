using System.Runtime.InteropServices;
using Thicket.Play;

namespace Benchmarks.Match;

/// <summary>Matches of bots whose ticks are measured.</summary>
internal sealed partial class HeadlessMatch : BotMatch
{
    private const int ThreadClock = 3;

    /// <summary>Runs one tick and returns its milliseconds; time that other programs take away does not count.</summary>
    public double MeasuredFrame()
    {
        var start = ThreadMilliseconds();
        Frame();
        return ThreadMilliseconds() - start;
    }

    /// <summary>What the calling thread has worked so far.</summary>
    public static unsafe double ThreadMilliseconds()
    {
        var time = stackalloc long[2];
        _ = GetTime(ThreadClock, time);
        return time[0] * 1000.0 + time[1] / 1e6;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static unsafe partial int GetTime(int clock, long* secondsAndNanoseconds);
}
