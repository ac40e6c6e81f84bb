using System.Diagnostics;
using Game.Match.Flow;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>
/// Whether a machine keeps the tick rate with as many full matches as one server accepts, all in one program, as on a server without a
/// scheduler.
/// </summary>
internal static class FullMachine
{
    private static readonly TimeSpan Tick = TimeSpan.FromSeconds(1.0 / GameConstants.TicksPerSecond);

    private static long _ticks;
    private static long _late;
    private static long _lateByOne;

    /// <param name="rooms">The number of matches.</param>
    /// <param name="minutes">The duration, after half a minute in which the code is compiled.</param>
    public static void Run(int rooms, double minutes)
    {
        var watch = Stopwatch.StartNew();
        var begun = 0;
        for (var i = 0; i < rooms; i++)
        {
            new Thread(() => Play(() => Interlocked.Increment(ref begun))) { IsBackground = true }.Start();
            Thread.Sleep(100);
        }

        while (begun < rooms)
            Thread.Sleep(100);

        Console.WriteLine($"{rooms} matches run after {watch.Elapsed.TotalSeconds:0} s");
        Thread.Sleep(TimeSpan.FromSeconds(30));
        (_ticks, _late, _lateByOne) = (0, 0, 0);
        var (process, start) = (Process.GetCurrentProcess(), Stopwatch.GetTimestamp());
        var (work, pauses) = (process.TotalProcessorTime, GC.GetTotalPauseDuration());
        while (Stopwatch.GetElapsedTime(start).TotalMinutes < minutes)
        {
            Thread.Sleep(TimeSpan.FromSeconds(10));
            process.Refresh();
            var seconds = Stopwatch.GetElapsedTime(start);
            Console.WriteLine(FormattableString.Invariant($"{_ticks} ticks, {(double)_late / _ticks:0.000%} late by half a tick, {(double)_lateByOne / _ticks:0.000%} by a whole one; {(process.TotalProcessorTime - work) / seconds:0.00} cores, {process.WorkingSet64 >> 20} MB, collector {(GC.GetTotalPauseDuration() - pauses) / seconds:0.0%}, load of the machine {File.ReadAllText("/proc/loadavg").Split(' ')[0]}"));
        }
    }

    private static void Play(Action onBegun)
    {
        using var match = new HeadlessMatch();
        for (var i = 0; ; i++)
        {
            match.Begin("solo");
            if (i == 0)
                onBegun();

            var next = Stopwatch.GetTimestamp();
            while (match.Referee.State == MatchState.Running)
            {
                var left = Stopwatch.GetElapsedTime(Stopwatch.GetTimestamp(), next);
                if (left > TimeSpan.Zero)
                    Thread.Sleep(left);

                match.Frame();
                Count(Stopwatch.GetElapsedTime(next));
                next += (long)(Tick.TotalSeconds * Stopwatch.Frequency);
            }

            match.End();
        }
    }

    /// <param name="end">The time from when the tick was due to its end.</param>
    private static void Count(TimeSpan end)
    {
        Interlocked.Increment(ref _ticks);
        if (end > Tick * 1.5)
            Interlocked.Increment(ref _late);

        if (end > Tick * 2)
            Interlocked.Increment(ref _lateByOne);
    }
}
