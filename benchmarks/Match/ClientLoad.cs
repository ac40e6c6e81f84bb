/*
 * Measures how long a local match takes to load and how much work its frames are, by running the
 * client program frame by frame. Each round creates a server and a client, loads, plays 1200
 * frames and tears the match down. The rounds share one program and process, so later ones can
 * profit from code that is already compiled. Measure advances a manual clock by a fixed step and
 * collects the costs of each frame, and Report prints their sums and the most expensive ones.
 */
using System.Diagnostics;
using System.Runtime;
using Engine.Desktop;
using Engine.Rendering;
using Game.Match.Flow;
using Game.Match.Hosting;
using Game.Match.Network;
using Game.Match.Simulation;
using Thicket;
using Thicket.Serve;

namespace Benchmarks.Match;

/// <summary>The waiting time before an offline match, and its longest frames, with or without the graphics device.</summary>
internal static class ClientLoad
{
    private const int FramesAfterwards = 1200;
    private const float FrameSeconds = 1f / 60;

    public static void Run(string mode, int times = 3, bool isDrawn = false)
    {
        var clock = new ManualClock();
        var options = RoleOptions.Read([], hasHost: false)!;
        using var program = new MatchProgram(isHeadless: false, options, new RuntimeOptions { Headless = false, RealClock = clock });
        using var window = isDrawn ? new DesktopHost(program.Runtime, new WindowOptions { Offscreen = true }) : null;
        Action<double> runFrame = window == null ? program.Runtime.Frame : window.RunFrame;
        if (window == null)
        {
            // Without a window, the call counter takes the place of the graphics device, so it
            // must be set before the first frame.
            program.Runtime.Set<IRenderDevice>(new Presentation.CallCounter());
            DesktopCanvas.Install(program.Runtime);
        }

        program.Runtime.Get<RenderSystem>().Settings.Quality = GraphicsQuality.Medium;
        for (var i = 0; i < times; i++)
        {
            var server = new GameNetworkServer(LocalMetagame.CreateCluster(mode), new QuenzaRoomRemote());
            var client = new GameNetworkClientLocal(LocalMetagame.CreatePlayer(options));
            var start = Stopwatch.GetTimestamp();
            // Only started here, not awaited: loading waits for frames, and these come from the
            // loop in Measure. Blocking on it earlier would stop both.
            var loading = Load(program, server, client, mode);
            // Arguments are evaluated from left to right, so the elapsed time is read after the
            // last frame.
            Report("loading", Measure(runFrame, clock, frame => !loading.IsCompleted), Stopwatch.GetElapsedTime(start));
            // The task is complete by now; this throws its exception if loading failed, instead of
            // measuring a match that is not there.
            loading.GetAwaiter().GetResult();

            start = Stopwatch.GetTimestamp();
            // The elapsed time includes the sleep after each frame, so 1200 quick frames still
            // take around 20 s. The milliseconds of work leave it out.
            Report("playing", Measure(runFrame, clock, static frame => frame < FramesAfterwards), Stopwatch.GetElapsedTime(start));

            // Read while the match is running, because unloading needs the name after both sides
            // have stopped.
            var arena = GameCore.Instance!.CurrentRuleset.ArenaSceneName;
            client.Stop();
            server.StopServer();
            program.Matches.UnloadMatch(arena);
            GameNetworkServer.RenewMatchId();
            // One frame after unloading, which belongs to neither report.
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

    private static List<Frame> Measure(Action<double> runFrame, ManualClock clock, Func<int, bool> goesOn)
    {
        var frames = new List<Frame>();
        while (goesOn(frames.Count))
        {
            clock.Advance(FrameSeconds);
            // Processor and compilation time are those of this thread, so work on background
            // threads shows only in the elapsed time.
            var (start, worked, compiled) = (Stopwatch.GetTimestamp(), HeadlessMatch.ThreadMilliseconds(), JitInfo.GetCompilationTime(currentThread: true));
            runFrame(FrameSeconds);
            var frame = new Frame(
                frames.Count,
                Stopwatch.GetElapsedTime(start).TotalMilliseconds,
                HeadlessMatch.ThreadMilliseconds() - worked,
                (JitInfo.GetCompilationTime(currentThread: true) - compiled).TotalMilliseconds);
            frames.Add(frame);
            // Logged after the readings, so that logging does not add to the frame's own cost.
            FrameEvents.Log.Frame(frame.Number, frame.Worked);

            // Waits for the rest of the frame, so that background work gets as much time as in a real game.
            Thread.Sleep(Math.Max(0, (int)((FrameSeconds * 1000) - frame.Passed)));
        }

        return frames;
    }

    private static void Report(string what, List<Frame> frames, TimeSpan passed)
    {
        // Ranked by processor time, so a frame that merely waited does not rank high.
        var longest = frames.OrderByDescending(static frame => frame.Worked).Take(8);
        Console.WriteLine(
            $"{what}: {passed.TotalMilliseconds,6:0} ms, {frames.Sum(static frame => frame.Worked):0} ms of work in {frames.Count,4} frames, {frames.Sum(static frame => frame.Compiling):0} ms of them compiling, "
            + $"the longest {string.Join(", ", longest.Select(static frame => $"{frame.Worked:0} ms (frame {frame.Number}, {frame.Passed:0} passed, {frame.Compiling:0} compiling)"))}");
    }

    /// <summary>
    /// The milliseconds of one frame: elapsed time, processor time of its thread, and the part of that which went into compilation.
    /// </summary>
    /// <remarks>On a busy machine, only the processor time is meaningful.</remarks>
    private readonly record struct Frame(int Number, double Passed, double Worked, double Compiling);
}
