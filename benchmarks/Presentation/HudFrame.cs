/*
 * Measures what the HUD adds to a frame of a match, as the difference between frames with the HUD
 * objects active and inactive. Run starts a local match on a manual clock, steps it until the
 * referee reports it as running, and gathers the bots around the player. It then alternates blocks
 * with and without the HUD and puts time and allocated bytes of each measured frame into one of
 * two lists. Describe and Median reduce these lists to the printed line.
 */
using System.Numerics;
using Benchmarks.Match;
using Engine.Desktop;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Health;
using Game.Match.Hosting;
using Game.Match.Movement;
using Game.Match.Network;
using Game.Match.Simulation;
using Game.Screens.Hud;
using Thicket;
using Thicket.Serve;

namespace Benchmarks.Presentation;

/// <summary>
/// The cost of the controls and displays over a match while twenty animals fight around the player: the same frames with and without them.
/// </summary>
internal static class HudFrame
{
    private const int Fighters = 20;
    private const int Blocks = 200;
    private const int Frames = 100;
    private const int FramesToSettle = 20;
    private const double FrameSeconds = 1 / 60.0;

    public static void Run()
    {
        var clock = new ManualClock();
        using var program = new MatchProgram(isHeadless: false, RoleOptions.Read([], hasHost: false)!, new RuntimeOptions { Headless = false, RealClock = clock });
        var runtime = program.Runtime;
        runtime.Set<IRenderDevice>(new NullRenderDevice());
        DesktopCanvas.Install(runtime);
        var server = new GameNetworkServer(LocalMetagame.CreateCluster("solo"), new QuenzaRoomRemote());
        var match = program.Matches.CreateLocalMatch(server, new GameNetworkClientLocal(LocalMetagame.CreatePlayer(RoleOptions.Read([], hasHost: false)!)), "solo");
        // Both conditions are needed, because the code below uses the match result and the referee
        // without checking them for null.
        while (!match.IsCompleted || GameCore.MatchReferee is not { State: MatchState.Running })
            Frame();

        var own = match.Result.MainPlayerHolder.Behaviour!;
        // Nobody may die, or the number of fighters would shrink during the measurement and later
        // blocks would be cheaper.
        own.GetComponent<HealthController>()!.SetInvincible(true);
        var bots = GameCore.MatchReferee!.PlayersCollection.BotsInGame.Take(Fighters - 1).ToArray();
        for (var i = 0; i < bots.Length; i++)
        {
            // Steps of 2.4 radians, about 137 degrees, spread the bots in a spiral: the first
            // stands 2 units away, and a nineteenth 2 + 18 * 0.3 = 7.4.
            var (sin, cos) = MathF.SinCos(i * 2.4f);
            bots[i].GetComponent<HealthController>()!.SetInvincible(true);
            bots[i].GetComponent<MovementController>()!.SyncWarp(own.Transform.Position + new Vector3(sin, 0, cos) * (2 + i * 0.3f));
        }

        for (var i = 0; i < 300; i++)
            Frame();

        SceneObject[] hud = [runtime.Scenes.FindFirst<GameplayView>()!.SceneObject, runtime.Scenes.FindFirst<MiniMapViewController>()!.Transform.Parent!.SceneObject];
        var (with, without) = (new List<(double Time, long Garbage)>(), new List<(double Time, long Garbage)>());
        // Alternating short blocks lets slow changes in the match affect both lists alike. Each
        // list gets 100 blocks of 100 frames.
        for (var block = 0; block < Blocks; block++)
        {
            var isShown = block % 2 == 0;
            foreach (var part in hud)
                part.SetActive(isShown);
            // These frames are not recorded, so the cost of switching the HUD on or off stays out
            // of the samples.
            for (var i = 0; i < FramesToSettle; i++)
                Frame();

            for (var i = 0; i < Frames; i++)
            {
                var (start, garbage) = (HeadlessMatch.ThreadMilliseconds(), GC.GetAllocatedBytesForCurrentThread());
                Frame();
                (isShown ? with : without).Add((HeadlessMatch.ThreadMilliseconds() - start, GC.GetAllocatedBytesForCurrentThread() - garbage));
            }
        }

        Console.WriteLine($"with {Describe(with)}, without {Describe(without)}: {Median(with, static x => x.Time) - Median(without, static x => x.Time):0.000} ms a frame");

        void Frame()
        {
            // The clock and the runtime must advance by the same step, once per frame.
            clock.Advance(FrameSeconds);
            runtime.Frame(FrameSeconds);
        }
    }

    /// <summary>The median, which is a frame without a tick, because most frames have none.</summary>
    private static double Median(List<(double Time, long Garbage)> frames, Func<(double Time, long Garbage), double> value) =>
        frames.Select(value).Order().ElementAt(frames.Count / 2);

    private static string Describe(List<(double Time, long Garbage)> frames) =>
        $"{Median(frames, static x => x.Time):0.000} ms and {Median(frames, static x => x.Garbage):0} bytes";
}
