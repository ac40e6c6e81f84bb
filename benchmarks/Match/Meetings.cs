using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>How much of a match a simple player spends without an enemy in sight, and how long each of these waits lasts.</summary>
internal static class Meetings
{
    /// <summary>Shorter waits, in seconds, are ignored, because players do not notice them.</summary>
    private const float ShortestWait = 5;

    private const float EmptyWait = 15;
    private const float LongWait = 30;
    private const float EndlessWait = 45;
    private const int MostPlaces = 12;

    /// <summary>A player's first matches, with the usual number of trophies at that time.</summary>
    private static readonly (string Mode, int Trophies)[] FirstMatches = [("tutorial_bot_1", 0), ("tutorial_bot_2", 42), ("solo", 84), ("solo", 130), ("solo", 200)];

    public static void Run(int matches, string mode, params ReadOnlySpan<int> standings)
    {
        using var match = new HeadlessMatch();
        Head();
        foreach (var trophies in standings)
            Tell(trophies, SimpleMatch.Play(match, matches, mode, trophies));
    }

    /// <summary>Plays the first matches as a new player does.</summary>
    /// <param name="matches">The number of matches for each mode.</param>
    /// <param name="mode">The only mode to play; empty for all.</param>
    public static void RunAsNewcomer(int matches, string mode)
    {
        using var match = new HostedMatch();
        Head();
        foreach (var (played, trophies) in FirstMatches.Where(first => first.Mode.Contains(mode, StringComparison.Ordinal)))
            Tell(trophies, SimpleMatch.PlayAsNewcomer(match, matches, played, trophies));
    }

    private static void Head() =>
        Console.WriteLine($"{"trophies",8}{"alone",8}{"> 30 s",8}{"> 45 s",8}{"9 of 10",9}{"longest",9}{"won",8}{"minutes",9}{"kills",7}{"shots",7}  ended by");

    private static void Tell(int trophies, List<SimpleMatch> played)
    {
        float[] waits = [.. played.SelectMany(static one => one.Waits).Select(static wait => wait.Seconds).Where(static wait => wait >= ShortestWait).Order()];
        var causes = string.Join(", ", played.CountBy(static one => one.End).OrderByDescending(static end => end.Value).Select(static end => $"{end.Key} {end.Value}"));
        Console.WriteLine($"{trophies,8}{waits.Sum() / played.Sum(static one => one.Ticks / (float)GameConstants.TicksPerSecond),8:0 %}"
            + $"{waits.Count(static wait => wait > LongWait) / (float)played.Count,8:0.00}{played.Count(static one => one.Waits.Any(static wait => wait.Seconds > EndlessWait)) / (float)played.Count,8:0 %}"
            + $"{waits.ElementAtOrDefault(waits.Length * 9 / 10),7:0} s{waits.LastOrDefault(),7:0} s{played.Average(static one => one.Place == 1 ? 1 : 0),8:0 %}{played.Average(static one => one.Ticks) / 1200,9:0.0}{played.Average(static one => one.Kills),7:0.0}{played.Sum(static one => one.Fire.Near + one.Fire.Far) / played.Sum(static one => one.MinutesInCompany),7:0.0}  {causes}");
        TellStart(played);
        Danger.Print([.. played.Select(static one => one.Danger)]);
    }

    /// <summary>
    /// Prints the time until the first fight, and the parts of the arena where long waits begin, with the emptiest first, and how many
    /// begin right after the landing.
    /// </summary>
    private static void TellStart(List<SimpleMatch> played)
    {
        var places = played.SelectMany(static one => one.Waits).Where(static wait => wait.Seconds > EmptyWait).GroupBy(static wait => wait.Part)
            .OrderByDescending(static place => place.Sum(static wait => wait.Seconds)).Take(MostPlaces)
            .Select(static place => $"{place.Key} {place.Count()}x{place.Average(static wait => wait.Seconds):0} s ({place.Count(static wait => wait.Start < 1)} landed)");
        float[] blows = [.. played.Select(static one => one.FirstBlow).Order()];
        Console.WriteLine($"          first blow after {blows[blows.Length / 2]:0} s, in 9 of 10 matches after {blows[blows.Length * 9 / 10]:0} s at most");
        Console.WriteLine($"          waits over {EmptyWait} s begin at: {string.Join(", ", places)}");
    }
}
