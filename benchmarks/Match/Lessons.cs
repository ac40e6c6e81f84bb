using Engine.Network;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Players;
using Game.Match.Simulation;
using Thicket.Roles;
using MatchType = Game.Match.Flow.MatchType;

namespace Benchmarks.Match;

/// <summary>How the matches end in which players learn the game: whom the last rival falls to, where, and whether the player was needed at all.</summary>
/// <remarks>They are staged around a real player, and so are hosted as in his own program.</remarks>
internal static class Lessons
{
    private const float FrameSeconds = 1f / GameConstants.TicksPerSecond;
    private const float Sight = 13;

    /// <param name="matches">How many are played of each lesson.</param>
    /// <param name="isPeaceful">The player never fights; whoever wins like that was not needed.</param>
    public static void Run(int matches, bool isPeaceful)
    {
        var clock = new ManualClock();
        var options = RoleOptions.Read(["--animal", "fox"], hasHost: false)!;
        using var program = new MatchProgram(isHeadless: true, options, new RuntimeOptions { Headless = true, RealClock = clock });
        foreach (var mode in (ReadOnlySpan<string>)["tutorial_bot_1", "tutorial_bot_2"])
        {
            var ends = Enumerable.Range(0, matches).Select(seed => Play(program, clock, options, mode, seed, isPeaceful)).ToList();
            var victories = ends.FindAll(static end => end.Place == 1);
            Console.WriteLine($"{mode}: won {victories.Count} of {matches}, by the player's own hand {victories.Count(static end => end.IsOwn)}, in his sight {victories.Count(static end => end.IsSeen)}, inside the circle {victories.Count(static end => end.IsSafe)}; "
                + $"{ends.Average(static end => end.Kills):0.0} kills, {ends.Average(static end => end.Seconds):0} s, the longest {ends.Max(static end => end.Seconds):0} s");
            foreach (var end in ends)
                Console.WriteLine($"  {end}");
        }
    }

    private static End Play(MatchProgram program, ManualClock clock, RoleOptions options, string mode, int seed, bool isPeaceful)
    {
        var server = new GameNetworkServer(LocalMetagame.CreateCluster(mode), new QuenzaRoomRemote());
        var client = new GameNetworkClientLocal(LocalMetagame.CreatePlayer(options)!);
        var loading = program.Matches.CreateLocalMatch(server, client, mode, MatchType.TutorialMatch);
        while (!loading.IsCompleted || GameCore.MatchReferee is not { State: MatchState.Running })
        {
            // Other threads read the arena, which takes real time.
            if (!loading.IsCompleted)
                Thread.Sleep(1);

            Frame();
        }

        var referee = GameCore.MatchReferee!;
        var own = loading.Result.MainPlayerHolder.Behaviour!;
        var player = new SimplePlayer(own.SceneObject, new Random(seed), isPeaceful);
        var (end, kills, ticks) = (new End(), 0, 0);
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
            player.Act();
            Frame();
            ticks++;
        }

        end = end with { Seconds = ticks * FrameSeconds };
        var arena = GameCore.Instance!.CurrentRuleset.ArenaSceneName;
        client.Stop();
        server.StopServer();
        program.Matches.UnloadMatch(arena);
        GameNetworkServer.RenewMatchId();
        Frame();
        return end;

        void Frame()
        {
            clock.Advance(FrameSeconds);
            program.Runtime.Frame(FrameSeconds);
        }
    }

    /// <summary>The death that decided a match for the player.</summary>
    private sealed record End(int Place = 0, int Kills = 0, float Seconds = 0, bool IsOwn = false, bool IsSeen = false, bool IsSafe = false, string Cause = "");
}
