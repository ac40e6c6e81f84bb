using System.Diagnostics;

namespace Benchmarks.Match;

/// <summary>How long a server takes to load the island, the first time and again, and how long it answers nobody meanwhile.</summary>
internal static class ArenaLoad
{
    private const int Times = 6;

    public static void Run()
    {
        using var match = new HeadlessMatch();
        for (var i = 0; i < Times; i++)
        {
            var (watch, frames, longest) = (Stopwatch.StartNew(), 0, 0.0);
            var garbage = GC.GetTotalAllocatedBytes();
            match.Load("solo", milliseconds => (frames, longest) = (frames + 1, Math.Max(longest, milliseconds)));
            Console.WriteLine($"{watch.ElapsedMilliseconds,5} ms in {frames,3} frames, the longest {longest,5:0} ms, {(GC.GetTotalAllocatedBytes() - garbage) >> 20} MB of garbage");
            match.End();
        }
    }
}
