using System.Numerics;
using Game.Match.Animals;
using Game.Match.Arena;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Inventory;
using Game.Match.Players;
using Game.Match.Rulesets;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>A time without an enemy in sight.</summary>
/// <param name="Seconds">The duration.</param>
/// <param name="Start">The second of the match at which it began.</param>
/// <param name="Part">The part of the arena in which it began.</param>
internal readonly record struct Wait(float Seconds, float Start, string Part);

/// <summary>The result of a match for one simple player among bots.</summary>
/// <param name="Place">From 1; in modes with points, by the points of the player's team.</param>
/// <param name="Kills">The player's kills.</param>
/// <param name="Ticks">The time that the player was in the match.</param>
/// <param name="End">The cause of the player's death, or else that of the last rival.</param>
/// <param name="Waits">All times without an enemy in sight.</param>
/// <param name="Fire">The shots of bots at the player.</param>
/// <param name="Danger">The danger for the player.</param>
/// <param name="FirstBlow">The second in which the player first hit an enemy or was hit.</param>
internal sealed record SimpleMatch(int Place, int Kills, int Ticks, string End, IReadOnlyList<Wait> Waits, Gunfire Fire, Danger Danger, float FirstBlow)
{
    private const int TrophiesPerLevel = 138;

    /// <summary>The minutes in which the player saw an enemy.</summary>
    public float MinutesInCompany => (Ticks / (float)GameConstants.TicksPerSecond - Waits.Sum(static wait => wait.Seconds)) / 60;

    /// <summary>Plays matches with the seeds from 0 on, so that the player behaves the same in every run.</summary>
    public static List<SimpleMatch> Play(HeadlessMatch match, int count, string mode, int trophies, Manner manner = Manner.Eager) =>
        [.. Enumerable.Range(0, count).Select(seed => Play(match, mode, trophies, new Random(seed), manner))];

    /// <summary>Plays matches as a new player, who lands at a place that looks nice.</summary>
    public static List<SimpleMatch> PlayAsNewcomer(HostedMatch match, int count, string mode, int trophies) =>
        [.. Enumerable.Range(0, count).Select(seed => PlayAsNewcomer(match, mode, trophies, new Random(seed)))];

    private static SimpleMatch Play(HeadlessMatch match, string mode, int trophies, Random random, Manner manner)
    {
        match.Begin(mode);
        var referee = match.Referee;
        foreach (var bot in referee.PlayersCollection.BotsInGame)
            referee.SpawnerServer!.ResetBotProfile(bot, trophies, trophies, trophies / TrophiesPerLevel);

        // A peaceful player cannot be a tiger, whose claws attack by themselves.
        var bodies = referee.PlayersCollection.BotsInGame.Where(bot => manner != Manner.Peaceful || !bot.GetComponent<AutoAttackController>().Exists()).ToList();
        var body = bodies[random.Next(bodies.Count)];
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
        var (waits, fire, since) = (new List<Wait>(), new Gunfire(own), default(Vector3));
        referee.ServerOnDie += (victim, killer) =>
        {
            kills += killer == own && victim != own ? 1 : 0;
            if (victim == own || (!victim.IsGuard && player.IsAlive))
                end = $"{(victim == own ? "" : "won by ")}{(killer == own ? "himself" : killer.Exists() ? killer.IsGuard ? "guard" : "bot" : victim.GetComponent<HealthController>()!.LastChangeHealthOrigin)}";
        };
        var danger = new Danger(player, fire);
        float? firstBlow = null;
        foreach (var other in referee.PlayersCollection.AllInGamePlayers.Concat(referee.PlayersCollection.GuardsInGame))
        {
            var isOwn = other == own.SceneObject;
            other.GetComponent<HealthController>()!.OnTookDamage += (_, attacker, _) => firstBlow ??= attacker.Exists() && isOwn != (attacker == own.SceneObject) ? ticks / (float)GameConstants.TicksPerSecond : null;
        }

        while (referee.State == MatchState.Running && player.IsAlive)
        {
            player.Act();
            frame();
            ticks++;
            var isAlone = player.IsAlive && !player.HasCompany;
            danger.Look(hasCompany: player.IsAlive && !isAlone);
            if (isAlone)
                since = alone++ == 0 ? own.Transform.Position : since;
            else
                EndWait();
        }

        EndWait();
        danger.End();
        var scores = referee.RulesCollection is { } rules ? rules.GetRulesComponent<ScoreVictoryRules>() : null;
        var points = scores.Exists() ? scores.TeamPointsById : null;
        var place = points != null ? 1 + points.Count(team => team.Value > points.GetValueOrDefault(referee.TeamManager.GetTeamId(own.NetId)))
            : player.IsAlive ? 1 : Math.Max(referee.PlayersCollection.AllInGamePlayers.Count, 1) + 1; // Guards can win too.
        return new SimpleMatch(place, kills, ticks, end, waits, fire, danger, firstBlow ?? ticks / (float)GameConstants.TicksPerSecond);

        void EndWait()
        {
            if (alone > 0)
                waits.Add(new Wait(alone / (float)GameConstants.TicksPerSecond, (ticks - alone) / (float)GameConstants.TicksPerSecond, FindPart(since)));

            alone = 0;
        }
    }

    /// <summary>The part of the arena by its first weapons, which are placed everywhere and grouped by part.</summary>
    private static string FindPart(Vector3 place)
    {
        var parts = GameCore.Instance!.CurrentRuleset.DroppablePoints;
        return !parts.Exists() ? "" : ChildrenOf(parts.Transform).MinBy(part => ChildrenOf(part).Select(point => Vector3.Distance(point.Position, place)).DefaultIfEmpty(float.MaxValue).Min())!.SceneObject.Name.Split(' ')[0];

        static IEnumerable<Transform> ChildrenOf(Transform transform) => Enumerable.Range(0, transform.ChildCount).Select(transform.GetChild);
    }
}
