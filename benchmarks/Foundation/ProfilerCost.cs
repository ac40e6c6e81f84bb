using System.Diagnostics;
using Game.Platform.Profiling;

namespace Benchmarks.Foundation;

/// <summary>What the frame profiler adds to a frame: off, on without a marker, and with all loggers under three markers; and what a recording of all frames adds.</summary>
internal static class ProfilerCost
{
    private const int Frames = 200_000;
    private const int Rounds = 7;

    private static readonly string[] Loggers =
    [
        "FrameRateLogger", "FrameTimeLogger", "SegmentedUpdateTimeLogger", "SegmentedRenderTimeLogger", "SegmentedOtherTimeLogger", "SegmentedIdleTimeLogger",
        "AllocatedMemoryLogger", "UnusedMemoryLogger", "ReservedMemoryLogger", "TotalGCLogger", "BatteryLogger", "NetworkLogger",
    ];

    public static void Run()
    {
        using var runtime = new Runtime();
        using var scope = runtime.Enter();
        var bare = Measure("a frame without anything in it", runtime);
        var merrow = runtime.Get<Merrow>();
        merrow.Configure(Loggers.Select(static name => new LoggerData { Logger = name, FrameTimeTargetPercentage = 0.5f }), warmUpFrames: 30, minimumSamples: 30);
        Measure("twelve loggers, no marker", runtime, bare);
        foreach (var marker in (ReadOnlySpan<string>)["Metagame", "MainMenuView", "ShopView"])
            merrow.StartMarker(marker);

        Measure("twelve loggers, three markers", runtime, bare);
    }

    private static double Measure(string what, Runtime runtime, double bare = 0)
    {
        // Code, lists and the first readings of the machine.
        for (var i = 0; i < Frames; i++)
            runtime.Frame(1 / 60.0);

        var (best, garbage) = (double.MaxValue, GC.GetAllocatedBytesForCurrentThread());
        for (var round = 0; round < Rounds; round++)
        {
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < Frames; i++)
                runtime.Frame(1 / 60.0);

            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMicroseconds / Frames);
        }

        garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
        Console.WriteLine($"{what}: {best - bare:0.000} µs a frame, {garbage / (double)(Frames * Rounds):0.00} bytes");
        return best;
    }
}
