namespace Game.Platform.Profiling;

/// <summary>Base class for recordings that write data at the end of each frame, until they are stopped or complete.</summary>
/// <param name="folder">The target folder. It is created if necessary.</param>
internal abstract partial class FrameRecorder(string folder)
{
    [Dependency] protected partial ProfilerLogger Logger { get; }

    /// <summary>The used share of the managed memory, in per cent.</summary>
    protected static float HeapUsage
    {
        get
        {
            var size = GC.GetGCMemoryInfo().TotalCommittedBytes;
            return size > 0 ? Math.Min(GC.GetTotalMemory(forceFullCollection: false) * 100f / size, 100) : 0;
        }
    }

    public virtual void Begin() => EndFrame();

    /// <summary>Writes the data of a frame. Returns false when the recording is complete.</summary>
    public abstract bool EndFrame();

    /// <returns>Ends when all files are written, except for those of the logger.</returns>
    public virtual Task End() => Task.CompletedTask;

    protected string PathOf(string file) => Path.Combine(folder, file);
}

/// <summary>Writes the use of the managed memory, with a line for each frame.</summary>
internal sealed class HeapRecorder(string folder) : FrameRecorder(folder)
{
    public const string Folder = "HeapUsage";

    public override bool EndFrame()
    {
        Logger.WriteToFile(PathOf("heap.txt"), $"Heap usage {HeapUsage}%.");
        return true;
    }
}

/// <summary>Writes the duration of each frame.</summary>
internal sealed class FpsRecorder(string folder) : FrameRecorder(folder)
{
    public const string Folder = "FPS";

    public override bool EndFrame()
    {
        var seconds = Runtime.Current.Time.UnscaledDelta;
        Logger.WriteToFile(PathOf("frametime.txt"), $"{(seconds > 0 ? 1 / seconds : 0)} FPS (frame time {seconds * 1000}ms)");
        return true;
    }
}

/// <summary>
/// Takes memory snapshots before and after a full garbage collection, once the
/// managed memory is nearly full. Objects in the second one are in use or leaked.
/// </summary>
internal sealed class CollectionRecorder(string folder) : FrameRecorder(folder)
{
    public const string Folder = "GarbageCollection";

    /// <summary>
    /// The use of the heap, in per cent, above which a frame is recorded and memory is released. The garbage collector usually runs before the
    /// use is much higher.
    /// </summary>
    private const float HeapUsageThreshold = 85;

    private Task? _unloading;

    public override bool EndFrame()
    {
        if (_unloading is { IsCompleted: true })
        {
            Collect();
            Logger.TakeMemorySnapshot(PathOf("3-after-unload.snap"));
            return false;
        }

        if (_unloading != null || HeapUsage <= HeapUsageThreshold)
            return true;

        Logger.TakeMemorySnapshot(PathOf("1-before-gc.snap"));
        Collect();
        Logger.TakeMemorySnapshot(PathOf("2-after-gc.snap"));
        _unloading = SpareMemory.ReleaseStart();
        return true;
    }

    private static void Collect() => GC.Collect(GC.MaxGeneration, GCCollectionMode.Forced, blocking: true);
}
