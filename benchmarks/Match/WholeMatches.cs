using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>Whole matches of bots on one server, one after the other, as fast as possible.</summary>
internal static class WholeMatches
{
    private const int MostTicks = 15 * 60 * GameConstants.TicksPerSecond;

    private const int LobbyMilliseconds = 2000;

    /// <summary>The bots' trophies, because bots among beginners hardly ever use their specials.</summary>
    private const int Trophies = 500;

    /// <param name="count">The number of matches.</param>
    /// <param name="mode">The game mode; null to alternate between all.</param>
    public static int Run(int count, string? mode = null)
    {
        using var match = new HeadlessMatch();
        var ended = 0;
        var tally = new AnimalTally();
        var specials = new SpecialTally();
        Console.WriteLine($"{"mode",-12}{"length",8}{"tick",8}{"99.9 %",8}{"worst",8}{"median",8}{"garbage",8}{"heap",8}  winner");
        var modes = match.Modes;
        for (var i = 0; i < count; i++)
            ended += Play(match, mode ?? modes[i % modes.Length], tally, specials) ? 1 : 0;

        tally.Print();
        specials.Print();
        Console.WriteLine($"{ended} of {count} matches ended.");
        return ended == count ? 0 : 1;
    }

    private static bool Play(HeadlessMatch match, string mode, AnimalTally tally, SpecialTally specials)
    {
        match.Begin(mode);

        // A real lobby takes as long, and the code that matches need is compiled on other threads in this time.
        Thread.Sleep(LobbyMilliseconds);
        var referee = match.Referee;
        foreach (var bot in referee.PlayersCollection.BotsInGame)
            referee.SpawnerServer!.ResetBotProfile(bot, Trophies, Trophies, charLevel: -1);

        specials.Begin(referee);
        var ticks = new TickLog();
        var trace = new BotTrace(referee);
        var isSolo = mode == "solo";
        if (isSolo)
            tally.Begin(referee);

        while (referee.State == MatchState.Running && ticks.Count < MostTicks)
        {
            ticks.Play(match);
            trace.Watch();
            if (ticks.Count % GameConstants.TicksPerSecond != 0)
                continue;

            trace.Look();
        }

        if (isSolo)
            tally.End();

        var hasEnded = referee.State != MatchState.Running;
        var winners = string.Join(", ", referee.PlayersCollection.AllInGamePlayers.Select(static player => player.GetComponent<PlayerController>()!.Profile!).Select(static profile => $"{profile.Name} ({profile.CharacterKey})").Take(3));
        var length = TimeSpan.FromSeconds(ticks.Count / (double)GameConstants.TicksPerSecond);
        match.End();
        Console.WriteLine($"{mode,-12}{length,8:m\\:ss}{ticks}{GC.GetTotalMemory(forceFullCollection: true) >> 20,6} MB  {(hasEnded ? winners : "still running")}");
        Console.WriteLine($"  longest ticks: {ticks.Longest()}");
        trace.Print();
        return hasEnded;
    }
}
