using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Simulation;

namespace Benchmarks.Match;

/// <summary>
/// The end of the matches in which players learn the game: who kills the last rival, where, and whether the player had any part in it.
/// </summary>
/// <remarks>These matches are staged around a real player, so they are hosted as in the player's own program.</remarks>
internal static class Lessons
{
    private const float FrameSeconds = 1f / GameConstants.TicksPerSecond;
    private const float Sight = 13;

    /// <param name="matches">The number of matches for each lesson.</param>
    /// <param name="isPeaceful">Whether the player never fights; a victory then shows that the player was not needed.</param>
    public static void Run(int matches, bool isPeaceful)
    {
        using var match = new HostedMatch();
        foreach (var mode in (ReadOnlySpan<string>)["tutorial_bot_1", "tutorial_bot_2"])
        {
            var ends = Enumerable.Range(0, matches).Select(seed => Play(match, mode, seed, isPeaceful ? Manner.Peaceful : Manner.Eager)).ToList();
            var victories = ends.FindAll(static end => end.Place == 1);
            Console.WriteLine($"{mode}: won {victories.Count} of {matches}, by the player's own hand {victories.Count(static end => end.IsOwn)}, in his sight {victories.Count(static end => end.IsSeen)}, inside the circle {victories.Count(static end => end.IsSafe)}; "
                + $"{ends.Average(static end => end.Kills):0.0} kills, {ends.Average(static end => end.Guards):0.0} guards left, {ends.Average(static end => end.Seconds):0} s, the longest {ends.Max(static end => end.Seconds):0} s");
            foreach (var end in ends)
                Console.WriteLine($"  {end}");
        }
    }

    private static End Play(HostedMatch match, string mode, int seed, Manner manner)
    {
        var own = match.Begin(mode, trophies: 0);
        var referee = match.Referee;
        var player = new SimplePlayer(own.SceneObject, new Random(seed), manner);
        var (end, kills, ticks, guards) = (new End(), 0, 0, 0);
        referee.ServerOnDie += (victim, killer) =>
        {
            kills += killer == own && victim != own ? 1 : 0;
            var place = victim.Transform.Position;
            var distance = System.Numerics.Vector3.Distance(place, own.Transform.Position);
            var cause = victim.GetComponent<HealthController>()!.LastChangeHealthOrigin;
            if (victim == own || !victim.IsGuard)
                end = new End(referee.PlayersCollection.AllInGamePlayers.Count + (victim == own ? 1 : 0), kills, ticks * FrameSeconds, killer == own, victim.SceneObject.ActiveSelf && distance < Sight, GameCore.Instance!.RedZoneHolder.IsPositionSafe(place), $"{cause} by {(killer.Exists() ? killer.IsGuard ? "guard" : killer == own ? "player" : "bot" : "nobody")}, {distance:0} away, radius {GameCore.Instance!.RedZoneHolder.GetSafeRadius():0}");
        };
        while (referee.State == MatchState.Running && player.IsAlive)
        {
            guards = referee.PlayersCollection.GuardsInGame.Count;
            player.Act();
            match.Frame();
            ticks++;
        }

        end = end with { Seconds = ticks * FrameSeconds, Guards = guards };
        match.End();
        return end;
    }

    /// <summary>The death that decided a match for the player.</summary>
    private sealed record End(int Place = 0, int Kills = 0, float Seconds = 0, bool IsOwn = false, bool IsSeen = false, bool IsSafe = false, string Cause = "", int Guards = 0);
}
