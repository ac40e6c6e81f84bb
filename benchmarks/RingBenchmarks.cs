using System.Diagnostics;
using BenchmarkDotNet.Attributes;
using Engine;
using Engine.Desktop;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Characters;
using Game.Screens.Home;
using Game.Screens.Navigation;

namespace Benchmarks;

/// <summary>The ring of all animals with real fonts, without the graphics device.</summary>
[MemoryDiagnoser]
public class RingBenchmarks
{
    private const int FramesForEachAnimal = 20;

    /// <summary>The number of frames after which home has prepared the screens that players open from there.</summary>
    private const int FramesAtHome = 300;

    private Runtime _runtime = null!;
    private CharSelector _ring = null!;
    private int _frames;

    /// <summary>Prints the time until the ring is open, and its longest frames until all animals are visible.</summary>
    public static void Measure()
    {
        // The first run mostly measures compilation, which a published program does not need.
        new RingBenchmarks().Watch();
        new RingBenchmarks().Watch();
    }

    private void Watch()
    {
        Begin();
        var watch = Stopwatch.StartNew();
        Open();
        Console.WriteLine($"The ring shows after {watch.Elapsed.TotalMilliseconds:0.0} ms.");

        var times = new List<double>();
        while (!_ring.IsComplete)
        {
            watch.Restart();
            Rest();
            times.Add(watch.Elapsed.TotalMilliseconds);
        }

        Console.WriteLine($"All animals stand there {times.Count} frames later, which took {times.Average():0.0} ms each and {times.Max():0.0} ms at most.");
        Tell("at rest", Rest);
        Tell("turning", Turn);
        Cleanup();
    }

    [GlobalSetup]
    public void Setup()
    {
        Begin();
        Open();
        for (var i = 0; i < 60 * FramesForEachAnimal; i++)
            Turn();
    }

    [GlobalCleanup]
    public void Cleanup() => _runtime.Dispose();

    /// <summary>A frame without input.</summary>
    [Benchmark]
    public void Rest()
    {
        using var scope = _runtime.Enter();
        _runtime.Frame(1 / 60.0);
    }

    /// <summary>A frame while the ring turns from animal to animal without a pause.</summary>
    [Benchmark]
    public void Turn()
    {
        using var scope = _runtime.Enter();
        if (_frames++ % FramesForEachAnimal == 0)
            _ring.Next();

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
        for (var i = 0; i < FramesAtHome; i++)
            _runtime.Frame(1 / 60.0);
    }

    private void Open()
    {
        using var scope = _runtime.Enter();
        _runtime.Get<Game.Screens.Screens>().Open<SelectionMenuController>().Forget();
        _runtime.Frame(1 / 60.0);
        _ring = _runtime.Scenes.FindAll<CharSelector>().Single();
    }

    private void Tell(string what, Action frame)
    {
        const int frames = 3000;
        for (var i = 0; i < frames; i++)
            frame();

        var (memory, watch) = (GC.GetAllocatedBytesForCurrentThread(), Stopwatch.StartNew());
        for (var i = 0; i < frames; i++)
            frame();

        Console.WriteLine($"A frame {what} takes {watch.Elapsed.TotalMilliseconds / frames:0.00} ms and makes {(GC.GetAllocatedBytesForCurrentThread() - memory) / frames} bytes of garbage.");
    }
}
