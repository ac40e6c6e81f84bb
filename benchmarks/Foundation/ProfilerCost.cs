/*
 * Prints what the profiler adds to the time and garbage of a frame. Run goes through the stages in
 * one runtime, and each builds on what the stages before have set up, so their order matters.
 * Measure times each stage and returns a figure that Run passes on as the base for later ones.
 */
using System.Diagnostics;
using Game.Platform.Profiling;

namespace Benchmarks.Foundation;

/// <summary>
/// The cost of the frame profiler: without markers, with all loggers and three markers, and while it records a frame of a thousand
/// components.
/// </summary>
internal static class ProfilerCost
{
    /// <summary>
    /// One measurement covers 20 rounds of 20,000 frames, 400,000 in all, after another 20,000 that
    /// are not timed.
    /// </summary>
    private const int Frames = 20_000;
    private const int Rounds = 20;
    private const int Components = 1000;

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
        merrow.ClearData();
        for (var i = 0; i < Components; i++)
            new SceneObject("Component").AddComponent<Idler>();

        // No base is passed here, so the full time is printed; it then serves as the base for the
        // recording of the same scene.
        var full = Measure("a frame of a thousand components", runtime);
        var file = Path.GetTempFileName();
        runtime.Profiler.Start(file);
        Measure("recording that", runtime, full);
        // The recording must have ended before its file is deleted, so Run blocks until the task
        // completes.
        runtime.Profiler.Stop().Wait();
        File.Delete(file);
    }

    /// <summary>
    /// Prints the time above the base but returns the whole time, so that the result can be a base
    /// itself. With a base of 2 µs and a best round of 5 µs, it prints 3.000 and returns 5.
    /// </summary>
    private static double Measure(string what, Runtime runtime, double bare = 0)
    {
        // Compiles the code, grows the lists, and takes the first readings.
        for (var i = 0; i < Frames; i++)
            runtime.Frame(1 / 60.0);

        var (best, garbage) = (double.MaxValue, GC.GetAllocatedBytesForCurrentThread());
        for (var round = 0; round < Rounds; round++)
        {
            var start = Stopwatch.GetTimestamp();
            for (var i = 0; i < Frames; i++)
                runtime.Frame(1 / 60.0);

            // Interruptions by other programs only make a round slower, so the fastest round is
            // the closest to the real cost. The garbage is averaged over all rounds instead, and
            // counts only what this thread allocates.
            best = Math.Min(best, Stopwatch.GetElapsedTime(start).TotalMicroseconds / Frames);
        }

        garbage = GC.GetAllocatedBytesForCurrentThread() - garbage;
        Console.WriteLine($"{what}: {best - bare:0.000} µs a frame, {garbage / (double)(Frames * Rounds):0.00} bytes");
        return best;
    }

    /// <summary>
    /// Its Update is empty, so what a thousand of these cost is the runtime's own work for them.
    /// </summary>
    private sealed class Idler : Behaviour
    {
        protected override void Update()
        {
        }
    }
}
