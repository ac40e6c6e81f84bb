using System.Diagnostics;

namespace Benchmarks.Match;

/// <summary>The time in which a server loads the island, the first time and again, and how long it does not respond meanwhile.</summary>
internal static class ArenaLoad
{
    private const int Loads = 6;

    public static void Run()
    {
        using var match = new HeadlessMatch();
        for (var i = 0; i < Loads; i++)
        {
            var (watch, frames, longest) = (Stopwatch.StartNew(), 0, 0.0);
            var garbage = GC.GetTotalAllocatedBytes();
            match.Load("solo", milliseconds => (frames, longest) = (frames + 1, Math.Max(longest, milliseconds)));
            Console.WriteLine($"{watch.ElapsedMilliseconds,5} ms in {frames,3} frames, the longest {longest,5:0} ms, {(GC.GetTotalAllocatedBytes() - garbage) >> 20} MB of garbage");
            match.End();
        }
    }
}
