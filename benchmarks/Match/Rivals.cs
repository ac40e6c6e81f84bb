namespace Benchmarks.Match;

/// <summary>The strength of bots for players with some trophies: one simple player against bots, match after match.</summary>
/// <remarks>Shots are counted per minute in which the player sees an enemy, with the share that came from a distance.</remarks>
internal static class Rivals
{
    /// <param name="matches">The number of matches for each number of trophies.</param>
    /// <param name="mode">The game mode.</param>
    /// <param name="manner">The player's behaviour; if a peaceful player wins, the player was not needed.</param>
    /// <param name="standings">The trophies of player and bots.</param>
    public static void Run(int matches, string mode, Manner manner, params ReadOnlySpan<int> standings)
    {
        using var match = new HeadlessMatch();
        Console.WriteLine($"{"trophies",8}{"won",8}{"top 3",8}{"place",8}{"kills",8}{"minutes",9}{"shots",7}{"afar",6}  ended by");
        foreach (var trophies in standings)
        {
            var played = SimpleMatch.Play(match, matches, mode, trophies, manner);
            var company = played.Sum(static one => one.MinutesInCompany);
            var causes = string.Join(", ", played.CountBy(static one => one.End).OrderByDescending(static end => end.Value).Select(static end => $"{end.Key} {end.Value}"));
            Console.WriteLine($"{trophies,8}{played.Average(static one => one.Place == 1 ? 1 : 0),8:0.0 %}{played.Average(static one => one.Place <= 3 ? 1 : 0),8:0.0 %}"
                + $"{played.Average(static one => one.Place),8:0.0}{played.Average(static one => one.Kills),8:0.0}{played.Average(static one => one.Ticks) / 1200,9:0.0}"
                + $"{played.Sum(static one => one.Fire.Near + one.Fire.Far) / company,7:0.0}{played.Sum(static one => one.Fire.Far) / company,6:0.0}  {causes}");
            Danger.Print([.. played.Select(static one => one.Danger)]);
        }
    }
}
