using Engine.Desktop;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Thicket.Roles;

namespace Benchmarks.Match;

/// <summary>What a player waits for before an offline match, and its longest frames, without the graphics device.</summary>
internal static class ClientLoad
{
    private const int FramesAfterwards = 1200;
    private const float FrameSeconds = 1f / 60;

    public static void Run(string mode, int times = 3)
    {
        var clock = new ManualClock();
        var options = RoleOptions.Read([], hasHost: false)!;
        using var program = new MatchProgram(isHeadless: false, options, clock);
        program.Runtime.Set<IRenderDevice>(new Presentation.CallCounter());
        program.Runtime.Get<RenderSystem>().Settings.Quality = GraphicsQuality.Medium;
        DesktopCanvas.Install(program.Runtime);
        for (var i = 0; i < times; i++)
        {
            var server = new GameNetworkServer(LocalMetagame.CreateCluster(mode), new QuenzaRoomRemote());
            var client = new GameNetworkClientLocal(LocalMetagame.CreatePlayer(options)!);
            var start = HeadlessMatch.ThreadMilliseconds();
            var loading = Load(program, server, client, mode);
            Report("loading", Measure(program, clock, frame => !loading.IsCompleted), start);
            loading.GetAwaiter().GetResult();

            start = HeadlessMatch.ThreadMilliseconds();
            Report("playing", Measure(program, clock, static frame => frame < FramesAfterwards), start);

            var arena = GameCore.Instance!.CurrentRuleset.ArenaSceneName;
            client.Stop();
            server.StopServer();
            program.Matches.UnloadMatch(arena);
            GameNetworkServer.RenewMatchId();
            program.Runtime.Frame(FrameSeconds);
        }
    }

    private static async Task Load(MatchProgram program, GameNetworkServer server, GameNetworkClientLocal client, string mode)
    {
        await program.ShowLoading();
        await GameTask.NextFrame();
        var matches = program.Matches;
        await GameTask.NextFrame();
        await matches.CreateLocalMatch(server, client, mode);
    }

    private static List<double> Measure(MatchProgram program, ManualClock clock, Func<int, bool> goesOn)
    {
        var frames = new List<double>();
        while (goesOn(frames.Count))
        {
            clock.Advance(FrameSeconds);
            var start = HeadlessMatch.ThreadMilliseconds();
            program.Runtime.Frame(FrameSeconds);
            frames.Add(HeadlessMatch.ThreadMilliseconds() - start);
            FrameEvents.Log.Frame(frames.Count - 1, frames[^1]);

            // What runs beside the frames gets as much time as in front of a screen.
            Thread.Sleep(Math.Max(0, (int)((FrameSeconds * 1000) - frames[^1])));
        }

        return frames;
    }

    private static void Report(string what, List<double> frames, double start)
    {
        var longest = frames.Select(static (milliseconds, frame) => (milliseconds, frame)).OrderByDescending(static x => x.milliseconds).Take(6);
        Console.WriteLine($"{what}: {HeadlessMatch.ThreadMilliseconds() - start,6:0} ms of work in {frames.Count,4} frames, the longest {string.Join(", ", longest.Select(static x => $"{x.milliseconds:0} ms (frame {x.frame})"))}");
    }
}
