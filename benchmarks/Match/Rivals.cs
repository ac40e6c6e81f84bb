using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;

namespace Benchmarks.Match;

/// <summary>How strong bots are for players of some standing: one simple player against all of them, match after match.</summary>
internal static class Rivals
{
    private const int TrophiesPerLevel = 138;

    public static void Run(int matches, string mode, params ReadOnlySpan<int> standings)
    {
        using var match = new HeadlessMatch();
        Console.WriteLine($"{"trophies",8}{"won",8}{"place",8}{"kills",8}{"minutes",9}  ended by");
        foreach (var trophies in standings)
        {
            var (won, places, kills, minutes) = (0, 0, 0, 0f);
            var ends = new Dictionary<string, int>();
            for (var i = 0; i < matches; i++)
            {
                var (place, killed, ticks, end) = Play(match, mode, trophies, seed: i);
                won += place == 1 ? 1 : 0;
                (places, kills, minutes) = (places + place, kills + killed, minutes + ticks / 1200f);
                ends[end] = ends.GetValueOrDefault(end) + 1;
            }

            var causes = string.Join(", ", ends.OrderByDescending(static end => end.Value).Select(static end => $"{end.Key} {end.Value}"));
            Console.WriteLine($"{trophies,8}{won / (float)matches,8:0 %}{places / (float)matches,8:0.0}{kills / (float)matches,8:0.0}{minutes / matches,9:0.0}  {causes}");
        }
    }

    private static (int Place, int Kills, int Ticks, string End) Play(HeadlessMatch match, string mode, int trophies, int seed)
    {
        match.Begin(mode);
        var referee = match.Referee;
        foreach (var bot in referee.PlayersCollection.BotsInGame)
            referee.SpawnerServer!.ResetBotProfile(bot, trophies, trophies, trophies / TrophiesPerLevel);

        var random = new Random(seed);
        var player = new SimplePlayer(referee.PlayersCollection.BotsInGame[random.Next(referee.PlayersCollection.BotsInGame.Count)], random);
        var own = player.Player;
        var (kills, end, ticks) = (0, "nobody", 0);
        referee.ServerOnDie += (victim, killer) =>
        {
            kills += killer == own && victim != own ? 1 : 0;
            if (victim == own)
                end = killer.Exists() ? killer.IsGuard ? "guard" : "bot" : $"{victim.GetComponent<HealthController>()!.LastChangeHealthOrigin}";
        };
        while (referee.State == MatchState.Running && player.IsAlive)
        {
            player.Act();
            match.Frame();
            ticks++;
        }

        var scores = referee.RulesCollection is { } rules ? rules.GetRulesComponent<ScoreVictoryRules>() : null;
        var points = scores.Exists() ? scores.TeamPointsById : null;
        var place = points != null ? 1 + points.Count(team => team.Value > points.GetValueOrDefault(referee.TeamManager.GetTeamId(own.NetId)))
            : player.IsAlive ? 1 : referee.PlayersCollection.AllInGamePlayers.Count + 1;
        while (referee.State == MatchState.Running)
            match.Frame();

        match.End();
        return (place, kills, ticks, end);
    }
}
