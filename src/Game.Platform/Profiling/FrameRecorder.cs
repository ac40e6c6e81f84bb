namespace Game.Platform.Profiling;

/// <summary>Writes something down at the end of each frame, until somebody has seen enough.</summary>
/// <param name="folder">Where to; it may not be there yet.</param>
internal abstract partial class FrameRecorder(string folder)
{
    [Dependency] protected partial ProfilerLogger Logger { get; }

    /// <summary>The share of the managed memory that is in use, in percent.</summary>
    protected static float HeapUsage
    {
        get
        {
            var size = GC.GetGCMemoryInfo().TotalCommittedBytes;
            return size > 0 ? Math.Min(GC.GetTotalMemory(forceFullCollection: false) * 100f / size, 100) : 0;
        }
    }

    public virtual void Begin() => EndFrame();

    /// <summary>False when there is nothing more to write.</summary>
    public abstract bool EndFrame();

    /// <returns>Ends when everything is written that does not go through the logger.</returns>
    public virtual Task End() => Task.CompletedTask;

    protected string PathOf(string file) => Path.Combine(folder, file);
}

/// <summary>Writes a line per frame with the use of the managed memory.</summary>
internal sealed class HeapRecorder(string folder) : FrameRecorder(folder)
{
    public const string Folder = "HeapUsage";

    public override bool EndFrame()
    {
        Logger.WriteToFile(PathOf("heap.txt"), $"Heap usage {HeapUsage}%.");
        return true;
    }
}

/// <summary>Writes a line per frame with its time.</summary>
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

/// <summary>Takes snapshots around a full collection, once the managed memory is nearly full: what stays is in use, or forgotten by nobody.</summary>
internal sealed class CollectionRecorder(string folder) : FrameRecorder(folder)
{
    public const string Folder = "GarbageCollection";

    /// <summary>The collector works before there is much less room.</summary>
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
