/*
 * Runs a Runtime on a clock that moves only when told to, so that measured times are exact. The
 * trace tests start the profiler, run frames in which callbacks advance the clock, await Stop and
 * read the JSON file back through Read, which turns spans into indented lines. The frame test
 * instead reads the loop's timer directly. Each test has its own runtime and temporary folder,
 * both gone after Dispose.
 */
using System.Text.Json;

namespace Engine.Tests.Profiling;

public sealed class ProfilerTests : IDisposable
{
    private readonly ManualClock _clock = new();
    private readonly List<LogEntry> _log = [];
    private readonly string _folder = Directory.CreateTempSubdirectory().FullName;
    private readonly Runtime _runtime;

    public ProfilerTests()
    {
        _runtime = new Runtime(new RuntimeOptions { RealClock = _clock });
        _runtime.Log.Received += _log.Add;
    }

    /// <summary>
    /// No test creates the folder "traces", so the profiler has to. The property hides
    /// System.IO.File within this class, which is why that type is written out in full.
    /// </summary>
    private string File => Path.Combine(_folder, "traces", "1.json");

    public void Dispose()
    {
        _runtime.Dispose();
        Directory.Delete(_folder, recursive: true);
    }

    [Fact]
    public async Task A_trace_tells_what_each_frame_was_spent_on_and_who_did_it()
    {
        using (_runtime.Enter())
        {
            new SceneObject("bear").AddComponent<Bear>().Clock = _clock;
            Fish(_clock).Forget();
        }

        _runtime.Profiler.Start(File);
        // These 10 ms pass before the first Runtime.Frame call and make up Frame 1; the work of
        // that call appears under Frame 2.
        _clock.Advance(0.01);
        for (var i = 0; i < 20; i++)
            _runtime.Frame(0.1);

        await _runtime.Profiler.Stop();
        Assert.Equal(20, Read().Count(static line => line.StartsWith("Frame", StringComparison.Ordinal)));
        // Frame 2 adds up as 10 + 20 + 70 ms. From Frame 3 on only Update is left, since Start
        // runs once and Fish has ended. Phases in which the clock stood still are not listed.
        Assert.Equal(
            [
                "Frame 1 10 ms",
                "Frame 2 100 ms",
                "  Step 10 ms",
                "    Bear.Start 10 ms",
                "  Update 20 ms",
                "    BehaviourLists.RunUpdates 20 ms",
                "      Bear.Update 20 ms",
                "  Routines 70 ms",
                "    AwaitQueue.RunWaiting 70 ms",
                "      ProfilerTests.Fish 70 ms",
                "Frame 3 20 ms",
                "  Update 20 ms",
                "    BehaviourLists.RunUpdates 20 ms",
                "      Bear.Update 20 ms",
            ],
            Read().Take(14));
    }

    [Fact]
    public async Task A_disk_that_takes_nothing_costs_the_trace_alone()
    {
        // A file in the place of the folder keeps the trace from being written; Stop must still
        // end normally and leave one log entry naming the path.
        await System.IO.File.WriteAllTextAsync(Path.GetDirectoryName(File)!, "in the way", TestContext.Current.CancellationToken);
        _runtime.Profiler.Start(File);
        _runtime.Frame(0.1);
        await _runtime.Profiler.Stop();
        Assert.Contains(File, Assert.Single(_log).Text);

        // With the obstacle gone the same profiler works again, and its frame numbers start over
        // at 1.
        System.IO.File.Delete(Path.GetDirectoryName(File)!);
        _runtime.Profiler.Start(File);
        _runtime.Frame(0.1);
        await _runtime.Profiler.Stop();
        Assert.Equal(["Frame 1 0 ms"], Read());
    }

    [Fact]
    public void A_frame_is_cut_into_what_it_updates_draws_and_waits()
    {
        var timer = _runtime.Loop.Timer;
        timer.IsRunning = true;
        // Each phase costs a different power of two in milliseconds, so a sum gives away its
        // parts: update 6 = 2 + 4, other 17 = 1 + 16, CPU 31 without the 32 of idling, round trip
        // 63 with it.
        _runtime.Loop.On(FramePhase.Messages, () => _clock.Advance(0.001));
        _runtime.Loop.On(FramePhase.Update, () => _clock.Advance(0.002));
        _runtime.Loop.On(FramePhase.Layout, () => _clock.Advance(0.004));
        _runtime.Loop.On(FramePhase.Render, () => _clock.Advance(0.008));
        _runtime.Loop.On(FramePhase.Destruction, () => _clock.Advance(0.016));
        for (var i = 0; i < 2; i++)
        {
            _runtime.Frame(0.1);
            timer.Enter(FrameSegment.Idle);
            _clock.Advance(0.032);
        }

        // The idling comes after Runtime.Frame has returned, so it takes a further call to
        // complete a round trip.
        _runtime.Frame(0.1);
        Assert.Equal([6, 8, 17, 31, 63], new[] { timer.LastUpdateInterval, timer.LastRenderInterval, timer.LastOtherInterval, timer.LastTotalCPUInterval, timer.LastFrameRoundtripInterval }.Select(static seconds => Math.Round(seconds * 1000)));
    }

    private static async Task Fish(ManualClock clock)
    {
        await GameTask.NextFrame();
        clock.Advance(0.0700007);
    }

    /// <summary>The trace as viewers show it: nested spans are indented.</summary>
    private IEnumerable<string> Read()
    {
        using var trace = JsonDocument.Parse(System.IO.File.ReadAllText(File));
        // Holds the end times of the spans around the current one; their number is the depth.
        var open = new Stack<double>();
        var lines = new List<string>();
        foreach (var span in trace.RootElement.GetProperty("traceEvents").EnumerateArray())
        {
            var (start, length) = (span.GetProperty("ts").GetDouble(), span.GetProperty("dur").GetDouble());
            // A span that starts exactly where another ends is its sibling, not its child: Update
            // begins when Step ends, so Step is popped while Frame 2 stays. This needs spans
            // listed by start, outer ones first.
            while (open.TryPeek(out var end) && start >= end)
                open.Pop();

            lines.Add($"{new string(' ', open.Count * 2)}{span.GetProperty("name")} {length / 1000:0} ms");
            open.Push(start + length);
        }

        return lines;
    }

    private sealed class Bear : Behaviour
    {
        public ManualClock Clock { get; set; } = null!;

        /// <summary>
        /// The odd fractions are smaller than a microsecond, the unit of the trace, so the nesting
        /// must also survive times that are not whole.
        /// </summary>
        protected override void Start() => Clock.Advance(0.0100003);
        protected override void Update() => Clock.Advance(0.0200009);
    }
}
