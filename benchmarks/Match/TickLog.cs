using System.Diagnostics.Tracing;
using System.Runtime;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>The durations of a match's ticks, the garbage they produce, and the work in the longest ones.</summary>
internal sealed class TickLog
{
    /// <summary>The tick after which all players have landed and everything that a match creates once exists.</summary>
    private const int FirstSettledTick = 30 * GameConstants.TicksPerSecond;

    private const int TicksToPrint = 5;

    private readonly List<Entry> _ticks = new(20_000);

    public int Count => _ticks.Count;

    /// <summary>Runs one tick of the match and records it.</summary>
    public void Play(HeadlessMatch match)
    {
        var (garbage, methods, collections) = (GC.GetAllocatedBytesForCurrentThread(), JitInfo.GetCompiledMethodCount(currentThread: true), GC.CollectionCount(0));
        var milliseconds = match.MeasuredFrame();
        _ticks.Add(new Entry(
            _ticks.Count,
            milliseconds,
            GC.GetAllocatedBytesForCurrentThread() - garbage,
            (int)(JitInfo.GetCompiledMethodCount(currentThread: true) - methods),
            GC.CollectionCount(0) - collections));
        FrameEvents.Log.Frame(_ticks.Count, milliseconds);
    }

    public override string ToString()
    {
        var times = _ticks.Select(static tick => tick.Milliseconds).Order().ToArray();
        var garbage = _ticks.Skip(FirstSettledTick).Select(static tick => tick.Garbage).Order().DefaultIfEmpty().ToArray();
        return $"{times.Average(),8:0.000}{times[times.Length * 999 / 1000],8:0.0}{times[^1],8:0.0}{garbage[garbage.Length / 2],8}{garbage.Average(),8:0}";
    }

    /// <summary>Describes the longest ticks and their possible causes.</summary>
    public string Longest() => string.Join(", ", _ticks.OrderByDescending(static tick => tick.Milliseconds).Take(TicksToPrint).Select(static tick =>
        $"{tick.Milliseconds:0.0} ms at {TimeSpan.FromSeconds(tick.Number / (double)GameConstants.TicksPerSecond):m\\:ss} ({tick.Garbage >> 10} KB, {tick.Methods} methods compiled{(tick.Collections > 0 ? ", memory collected" : "")})"));

    private readonly record struct Entry(int Number, double Milliseconds, long Garbage, int Methods, int Collections);
}

/// <summary>Marks the frames in an event trace of the program, which shows what happened in long ones.</summary>
[EventSource(Name = "Thicket-Frames")]
internal sealed class FrameEvents : EventSource
{
    public static readonly FrameEvents Log = new();

    [Event(1)]
    public void Frame(int number, double milliseconds)
    {
        if (IsEnabled())
            WriteEvent(1, number, milliseconds);
    }
}
