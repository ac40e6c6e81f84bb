using System.Runtime.Versioning;
using System.Text.Json;
using Game.Platform.Profiling;
using Game.Testing;

namespace Game.Platform.Tests.Profiling;

public sealed class ProfilerLoggerTests() : RuntimeTest(new ManualClock(new DateTime(2030, 5, 1, 12, 0, 0, DateTimeKind.Utc)))
{
    private const string Start = "2030-05-01--12-00-00";

    private ProfilerLogger Logger => Runtime.Get<ProfilerLogger>();

    [Fact]
    public void Each_frame_is_a_line_with_its_time()
    {
        Logger.RecordFPS = Logger.RecordFPS = true;
        Run(0.02, 0.5);
        Logger.RecordFPS = false;
        Run(0.02);
        Logger.Dispose();
        Assert.Equal([$"[{Start}] 0 FPS (frame time 0ms)", $"[{Start}] 50 FPS (frame time 20ms)", $"[{Start}] 2 FPS (frame time 500ms)"], Lines("FPS", Start, "frametime.txt"));
    }

    [Fact]
    public void Three_hundred_frames_are_a_file_that_says_where_time_went_and_slow_ones_are_listed()
    {
        Runtime.Loop.On(FramePhase.Update, () => Logger.ProfileCpu = true);
        Run(0.5);
        Run([.. Enumerable.Range(1, 310).Select(static frame => frame is 17 or 240 or 305 ? 0.03 : 0.01)]);
        Logger.Dispose();
        Assert.Equal(["[2030-05-01--12-00-03] File 0 spikes: 17, 240", "[2030-05-01--12-00-03] File 1 spikes: 5"], Lines("CPUProfiler", Start, "spikes.txt"));
        using var trace = JsonDocument.Parse(File.ReadAllText(PathOf("CPUProfiler", Start, "profiler-log-0")));
        Assert.Equal(JsonValueKind.Array, trace.RootElement.GetProperty("traceEvents").ValueKind);
    }

    [Fact]
    public void The_game_goes_on_where_a_file_stands_for_a_folder_or_the_disk_is_full()
    {
        Directory.CreateDirectory(PathOf("HeapUsage", Start));
        if (OperatingSystem.IsLinux())
            File.CreateSymbolicLink(PathOf("HeapUsage", Start, "heap.txt"), "/dev/full");
        else
            Directory.CreateDirectory(PathOf("HeapUsage", Start, "heap.txt"));

        foreach (var folder in new[] { "FPS", "CPUProfiler", "MemorySnapshots" })
            File.WriteAllText(PathOf(folder), "");

        Logger.TakeMemorySnapshot();
        Logger.ProfileCpu = true;
        Run(0.01);
        Logger.ProfileCpu = false;
        var recorded = Runtime.Profiler.Stop();
        Assert.True(SpinWait.SpinUntil(() => recorded.IsCompleted, TimeSpan.FromMinutes(1)));
        Logger.RecordFPS = Logger.RecordHeapUsage = true;
        Run(0.01);
        Logger.Dispose();
        Assert.Equal(["frametime.txt", "heap.txt", "profiler-log-0", "snapshot.snap"], Logged.Select(static entry => Path.GetFileName(entry.Text.Split(": ")[0])).Order());
        Assert.All(Logged, static entry => Assert.Equal(LogType.Warning, entry.Type));
    }

    [Fact]
    public void The_last_three_snapshots_stay_and_are_nobody_elses_business()
    {
        Runtime.Set(new MemorySnapshots
        {
            Writer = path =>
            {
                File.WriteAllText(path, "secrets");
                File.SetLastWriteTimeUtc(path, Runtime.Time.UtcNow);
            },
        });
        for (var i = 0; i < 5; i++)
        {
            Logger.TakeMemorySnapshot();
            Run(60);
        }

        var left = Directory.GetFiles(PathOf("MemorySnapshots"), "*", SearchOption.AllDirectories).Order().ToArray();
        Assert.Equal(["2030-05-01--12-02-00", "2030-05-01--12-03-00", "2030-05-01--12-04-00"], left.Select(static file => Path.GetFileName(Path.GetDirectoryName(file))));
        Assert.Equal(3, Directory.GetDirectories(PathOf("MemorySnapshots")).Length);
        if (!OperatingSystem.IsWindows())
            AssertIsPrivate(left);

        Logger.DeleteAllFiles();
        Logger.DeleteAllFiles();
        Assert.Empty(Directory.GetDirectories(PathOf()));
    }

    [UnsupportedOSPlatform("windows")]
    private static void AssertIsPrivate(string[] files) => Assert.All(files, static file => Assert.Equal(UnixFileMode.UserRead | UnixFileMode.UserWrite, File.GetUnixFileMode(file)));

    private string PathOf(params string[] parts) => Path.Combine([Runtime.Options.PersistentFolder, .. parts]);

    /// <summary>The lines of a log file without the empty ones, which end each write.</summary>
    private IEnumerable<string> Lines(params string[] file) => File.ReadLines(PathOf(file)).Where(static line => line.Length > 0);

    private void Run(params double[] frames)
    {
        foreach (var seconds in frames)
        {
            ((ManualClock)Runtime.Options.RealClock).Advance(seconds);
            Runtime.Frame(seconds);
        }
    }
}
