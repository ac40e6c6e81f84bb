using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>How much of a match a simple player spends without anybody to fight, and how long each of these waits lasts.</summary>
internal static class Meetings
{
    /// <summary>Nobody notices a shorter one.</summary>
    private const float ShortestWait = 5;

    private const float LongWait = 30;
    private const float EndlessWait = 45;

    public static void Run(int matches, string mode, params ReadOnlySpan<int> standings)
    {
        using var match = new HeadlessMatch();
        Console.WriteLine($"{"trophies",8}{"alone",8}{"> 30 s",8}{"> 45 s",8}{"9 of 10",9}{"longest",9}{"won",8}{"minutes",9}");
        foreach (var trophies in standings)
        {
            var played = SimpleMatch.Play(match, matches, mode, trophies);
            float[] waits = [.. played.SelectMany(static one => one.Waits).Where(static wait => wait >= ShortestWait).Order()];
            Console.WriteLine($"{trophies,8}{waits.Sum() / played.Sum(static one => one.Ticks / (float)GameConstants.TicksPerSecond),8:0 %}"
                + $"{waits.Count(static wait => wait > LongWait) / (float)matches,8:0.00}{played.Count(static one => one.Waits.Any(static wait => wait > EndlessWait)) / (float)matches,8:0 %}"
                + $"{waits.ElementAtOrDefault(waits.Length * 9 / 10),7:0} s{waits.LastOrDefault(),7:0} s{played.Average(static one => one.Place == 1 ? 1 : 0),8:0 %}{played.Average(static one => one.Ticks) / 1200,9:0.0}");
        }
    }
}
