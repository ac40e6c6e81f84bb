/*
 * Measures opening a saga map, completing its land and scrolling along it, and prints the results
 * to the console. Travel does it all in one runtime: it lets home settle, opens the map, steps
 * frames until the land is complete, and then has Tell measure frames at rest and in motion. Costs
 * of work come from the thread's time, while the waiting times come from a stopwatch.
 */
using System.Diagnostics;
using Benchmarks.Match;
using Engine;
using Engine.Desktop;
using Engine.Rendering;
using Engine.Ui;
using Game.Metagame;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.SagaMaps;

namespace Benchmarks;

/// <summary>Scrolling along a saga map of 60 levels with real fonts, without the graphics device.</summary>
internal static class SagaMapTravel
{
    private const double Frame = 1 / 60.0;

    /// <summary>The number of frames after which home has prepared the screens that players open from there.</summary>
    private const int FramesAtHome = 600;

    private const int FramesOfTravel = 1200;

    /// <summary>
    /// Reads the counter anew at each access, so only the difference between two reads means
    /// anything.
    /// </summary>
    private static double Worked => HeadlessMatch.ThreadMilliseconds();

    /// <summary>Runs twice, because the first run mostly measures compilation, which a published program does not need.</summary>
    public static void Run()
    {
        Travel();
        Travel();
    }

    private static void Travel()
    {
        ContentTypes.Include(typeof(MenuView).Assembly);
        using var runtime = new Runtime(new RuntimeOptions { Headless = false });
        using var scope = runtime.Enter();
        runtime.Set<IRenderDevice>(new NullRenderDevice());
        DesktopCanvas.Install(runtime);
        SampleScreens.Open<MainMenuController>();
        // The sample levels must be in the account before the map opens; 3 maps of 20 levels make
        // the 60.
        SagaMapSamples.Furnish(runtime.Get<MetagameCacheCollection>().Account, levels: 20, maps: 3);
        for (var i = 0; i < FramesAtHome; i++)
            runtime.Frame(Frame);

        var start = Worked;
        runtime.Get<Game.Screens.Screens>().Open<SagaMapViewController>().Forget();
        runtime.Frame(Frame);
        Console.WriteLine($"The map shows after {Worked - start:0.0} ms of work.");

        var land = runtime.Scenes.FindAll<SagaMapLand>().Single();
        var (times, seen, watch) = (new List<double>(), TimeSpan.Zero, Stopwatch.StartNew());
        while (!land.IsComplete)
        {
            start = Worked;
            runtime.Frame(Frame);
            times.Add(Worked - start);
            // Keeps the time of the last frame after which the land was not yet whole, and stays
            // zero if it was whole from the first.
            if (!land.IsWhole)
                seen = watch.Elapsed;
        }

        Console.WriteLine($"The land in sight is there {seen.TotalMilliseconds:0} ms later, and everything on the whole way after {watch.Elapsed.TotalSeconds:0.0} s, with {times.Sum():0} ms of work in the frames and {times.Max():0.0} ms in the longest.");
        var scroll = land.GetComponentInChildren<ScrollRect>()!;
        Tell("at rest", static _ => { });
        // One full sine wave per round: the position starts at 0.5, reaches 1 at frame 300 and 0
        // at frame 900, and returns to 0.5, so the next round continues without a jump.
        Tell("on the way", frame => scroll.HorizontalNormalizedPosition = 0.5f + 0.5f * MathF.Sin(frame * MathF.Tau / FramesOfTravel));

        void Tell(string what, Action<int> move)
        {
            // The first round only warms up; the second one is printed.
            for (var round = 0; round < 2; round++)
            {
                var memory = GC.GetAllocatedBytesForCurrentThread();
                start = Worked;
                for (var frame = 0; frame < FramesOfTravel; frame++)
                {
                    move(frame);
                    runtime.Frame(Frame);
                }

                if (round == 1)
                    Console.WriteLine($"A frame {what} takes {(Worked - start) / FramesOfTravel:0.00} ms and makes {(GC.GetAllocatedBytesForCurrentThread() - memory) / FramesOfTravel} bytes of garbage.");
            }
        }
    }
}
