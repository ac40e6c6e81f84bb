namespace Benchmarks.Match;

/// <summary>How strong bots are for players of some standing: one simple player against all of them, match after match.</summary>
/// <remarks>Shots are those at him in a minute in which he sees somebody, and how many of them came from more than a few steps away.</remarks>
internal static class Rivals
{
    /// <param name="matches">How many are played for each standing.</param>
    /// <param name="mode">What is played.</param>
    /// <param name="manner">What the player is like; a peaceful one who wins was not needed.</param>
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
