/*
 * Measures how long a long trophy road takes to open and what its frames cost at rest and while
 * scrolling. Begin builds the runtime and lengthens the roads, Open shows the screen and stores
 * its scroller in _road, and Rest and Scroll each step one frame. They run either as benchmarks
 * after Setup or through Measure, which opens the road repeatedly and prints its own timings.
 * Begin must come before Open, and Open before Scroll.
 */
using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Desktop;
using Engine.Rendering;
using Engine.Ui;
using Game.Metagame;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.TrophyRoad;
using Protos;

namespace Benchmarks;

/// <summary>A trophy road of 300 steps with real letters, up to where a graphics device takes over.</summary>
[MemoryDiagnoser]
public class RoadBenchmarks
{
    private const int Steps = 300;
    private const float Speed = 40;

    private Runtime _runtime = null!;
    private RecyclingScroller _road = null!;
    private float _way = Speed;

    /// <summary>Tells how long players wait for the road, and what moving along it costs.</summary>
    public static void Measure()
    {
        // With 20 openings, the printed middle value is element 10 of the sorted times, the upper
        // of the two medians.
        const int openings = 20;
        var (road, times) = (new RoadBenchmarks(), new List<double>());
        road.Begin();
        for (var i = 0; i < openings; i++)
        {
            // Closing happens before the stopwatch starts, so only opening is timed.
            if (i > 0)
                road.Close();

            var watch = Stopwatch.StartNew();
            road.Open();
            times.Add(watch.Elapsed.TotalMilliseconds);
        }

        // The first time, most of it is the compiler's work, which a published program brings along.
        Console.WriteLine($"The road shows after {times.Min():0.0} ms at best and {times.Order().ElementAt(openings / 2):0.0} ms mostly.");
        road.Tell("at rest", road.Rest);
        road.Tell("on the way", road.Scroll);
        road.Cleanup();
    }

    [GlobalSetup]
    public void Setup()
    {
        Begin();
        Open();
        for (var i = 0; i < 2000; i++)
            Scroll();
    }

    [GlobalCleanup]
    public void Cleanup() => _runtime.Dispose();

    [Benchmark]
    public void Rest()
    {
        using var scope = _runtime.Enter();
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>A frame in which a finger moves the road.</summary>
    [Benchmark]
    public void Scroll()
    {
        using var scope = _runtime.Enter();
        // The test comes before the move, so the position stays between 0 and ScrollSize: at 980
        // of 1000, a step of 40 would reach 1020, so the direction flips and the road goes to 940.
        if (_road.ScrollPosition + _way < 0 || _road.ScrollPosition + _way > _road.ScrollSize)
            _way = -_way;

        _road.ScrollPosition += _way;
        _runtime.Frame(1 / 60.0);
    }

    private void Begin()
    {
        ContentTypes.Include(typeof(MenuView).Assembly);
        _runtime = new Runtime(new RuntimeOptions { Headless = false });
        using var scope = _runtime.Enter();
        _runtime.Set<IRenderDevice>(new NullRenderDevice());
        DesktopCanvas.Install(_runtime);
        SampleScreens.Open<MainMenuController>();
        var account = _runtime.Get<MetagameCacheCollection>().Account;
        RoadSamples.Furnish(account);
        // The steps are added to a clone, which leaves the source configuration as it was.
        var roads = account.Config.Source.ConfigTrophyRoad.Clone();
        foreach (var road in roads.Roads.Values)
        {
            // Copying the fourth step from the end repeats the last four in turn: after A B C D
            // come A, B, C, D again, each with 40 trophies more than the step before. A road that
            // is too short needs at least four steps to begin with.
            while (road.Steps.Count < Steps)
                road.Steps.Add(new ConfigTrophyRoadStep(road.Steps[^4]) { Trophies = road.Steps[^1].Trophies + 40 });
        }

        account.Config.TrophyRoadConfig.UpdateConfig(roads, account.Config.LeagueConfig);
        for (var i = 0; i < 120; i++)
            _runtime.Frame(1 / 60.0);
    }

    private void Open()
    {
        using var scope = _runtime.Enter();
        _runtime.Get<Game.Screens.Screens>().Open<ProgressionViewController>(new ProgressWish(ProgressionTabType.Leagues)).Forget();
        _runtime.Frame(1 / 60.0);
        // Runs after each opening, since _road must point into the current screen. Single throws
        // unless exactly one road view exists after that one frame.
        _road = _runtime.Scenes.FindAll<TrophyRoadView>().Single().GetComponentsInChildren<RecyclingScroller>().First(static list => list.SceneObject.Name == "road");
    }

    private void Close()
    {
        using var scope = _runtime.Enter();
        for (var i = 0; i < 180; i++)
            _runtime.Frame(1 / 60.0);

        _runtime.Get<SceneWireframe>().OnBackPressed();
        for (var i = 0; i < 120; i++)
            _runtime.Frame(1 / 60.0);
    }

    private void Tell(string what, Action frame)
    {
        const int frames = 3000;

        // So long does the compiler take to make the best of it.
        for (var i = 0; i < 4 * frames; i++)
            frame();

        // The counter covers this thread only. The division is between integers, so fewer than
        // 3000 bytes over the whole run print as 0.
        var (memory, watch) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.StartNew());
        for (var i = 0; i < frames; i++)
            frame();

        Console.WriteLine($"A frame {what} takes {watch.Elapsed.TotalMilliseconds / frames:0.00} ms and makes {(GC.GetAllocatedBytesForCurrentThread() - memory) / frames} bytes of garbage.");
    }
}
