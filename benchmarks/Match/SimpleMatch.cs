using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>How a match went for one simple player among bots.</summary>
/// <param name="Place">From 1; where points count, by the points of his team.</param>
/// <param name="Kills">Those that were his.</param>
/// <param name="Ticks">How long he was in it.</param>
/// <param name="End">Who or what killed him.</param>
/// <param name="Waits">The seconds of each time that he spent without company.</param>
internal sealed record SimpleMatch(int Place, int Kills, int Ticks, string End, IReadOnlyList<float> Waits)
{
    private const int TrophiesPerLevel = 138;

    /// <summary>The same every time, as far as the match itself is.</summary>
    public static List<SimpleMatch> Play(HeadlessMatch match, int count, string mode, int trophies, bool isPeaceful = false) =>
        [.. Enumerable.Range(0, count).Select(seed => Play(match, mode, trophies, seed, isPeaceful))];

    private static SimpleMatch Play(HeadlessMatch match, string mode, int trophies, int seed, bool isPeaceful)
    {
        match.Begin(mode);
        var referee = match.Referee;
        foreach (var bot in referee.PlayersCollection.BotsInGame)
            referee.SpawnerServer!.ResetBotProfile(bot, trophies, trophies, trophies / TrophiesPerLevel);

        var random = new Random(seed);
        var player = new SimplePlayer(referee.PlayersCollection.BotsInGame[random.Next(referee.PlayersCollection.BotsInGame.Count)], random, isPeaceful);
        var own = player.Player;
        var (kills, end, ticks, alone) = (0, "nobody", 0, 0);
        var waits = new List<float>();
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
            if (player.IsAlive && !player.HasCompany)
                alone++;
            else
                EndWait();
        }

        EndWait();
        var scores = referee.RulesCollection is { } rules ? rules.GetRulesComponent<ScoreVictoryRules>() : null;
        var points = scores.Exists() ? scores.TeamPointsById : null;
        var place = points != null ? 1 + points.Count(team => team.Value > points.GetValueOrDefault(referee.TeamManager.GetTeamId(own.NetId)))
            : player.IsAlive ? 1 : referee.PlayersCollection.AllInGamePlayers.Count + 1;
        match.End();
        return new SimpleMatch(place, kills, ticks, end, waits);

        void EndWait()
        {
            if (alone > 0)
                waits.Add(alone / (float)GameConstants.TicksPerSecond);

            alone = 0;
        }
    }
}
