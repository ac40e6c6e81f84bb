using System.Numerics;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>How a match went for one simple player among bots.</summary>
/// <param name="Place">From 1; where points count, by the points of his team.</param>
/// <param name="Kills">Those that were his.</param>
/// <param name="Ticks">How long he was in it.</param>
/// <param name="End">Who or what killed him, or else the last of his rivals.</param>
/// <param name="Waits">The seconds of each time that he spent without company.</param>
/// <param name="Fire">The shots of bots at him.</param>
internal sealed record SimpleMatch(int Place, int Kills, int Ticks, string End, IReadOnlyList<float> Waits, Gunfire Fire)
{
    private const int TrophiesPerLevel = 138;

    /// <summary>The minutes in which he saw somebody to fight.</summary>
    public float MinutesInCompany => (Ticks / (float)GameConstants.TicksPerSecond - Waits.Sum()) / 60;

    /// <summary>The same every time, as far as the match itself is.</summary>
    public static List<SimpleMatch> Play(HeadlessMatch match, int count, string mode, int trophies, Manner manner = Manner.Eager) =>
        [.. Enumerable.Range(0, count).Select(seed => Play(match, mode, trophies, new Random(seed), manner))];

    /// <summary>Those of somebody new, who lands where it looks nice.</summary>
    public static List<SimpleMatch> PlayAsNewcomer(HostedMatch match, int count, string mode, int trophies) =>
        [.. Enumerable.Range(0, count).Select(seed => PlayAsNewcomer(match, mode, trophies, new Random(seed)))];

    private static SimpleMatch Play(HeadlessMatch match, string mode, int trophies, Random random, Manner manner)
    {
        match.Begin(mode);
        var referee = match.Referee;
        foreach (var bot in referee.PlayersCollection.BotsInGame)
            referee.SpawnerServer!.ResetBotProfile(bot, trophies, trophies, trophies / TrophiesPerLevel);

        var body = referee.PlayersCollection.BotsInGame[random.Next(referee.PlayersCollection.BotsInGame.Count)];
        var played = Follow(referee, new SimplePlayer(body, random, manner), match.Frame);
        match.End();
        return played;
    }

    private static SimpleMatch PlayAsNewcomer(HostedMatch match, string mode, int trophies, Random random)
    {
        var body = match.Begin(mode, trophies, () => new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f) * ArenaRoot.MapSize);
        var played = Follow(match.Referee, new SimplePlayer(body.SceneObject, random, Manner.Curious), match.Frame);
        match.End();
        return played;
    }

    private static SimpleMatch Follow(MatchReferee referee, SimplePlayer player, Action frame)
    {
        var own = player.Player;
        var (kills, end, ticks, alone) = (0, "nobody", 0, 0);
        var (waits, fire) = (new List<float>(), new Gunfire(own));
        referee.ServerOnDie += (victim, killer) =>
        {
            kills += killer == own && victim != own ? 1 : 0;
            if (victim == own || (!victim.IsGuard && player.IsAlive))
                end = $"{(victim == own ? "" : "won by ")}{(killer == own ? "himself" : killer.Exists() ? killer.IsGuard ? "guard" : "bot" : victim.GetComponent<HealthController>()!.LastChangeHealthOrigin)}";
        };
        while (referee.State == MatchState.Running && player.IsAlive)
        {
            player.Act();
            frame();
            fire.Listen();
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
        return new SimpleMatch(place, kills, ticks, end, waits, fire);

        void EndWait()
        {
            if (alone > 0)
                waits.Add(alone / (float)GameConstants.TicksPerSecond);

            alone = 0;
        }
    }
}
