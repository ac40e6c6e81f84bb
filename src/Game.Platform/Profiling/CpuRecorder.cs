namespace Game.Platform.Profiling;

/// <summary>Records each frame with the engine's profiler, in files of 300 frames, and lists the slow frames.</summary>
internal sealed partial class CpuRecorder(string folder) : FrameRecorder(folder)
{
    public const string Folder = "CPUProfiler";

    private const int FramesPerFile = 300;
    private const float FrameDurationThreshold = 0.017f;

    /// <summary>The number of files to keep, which together have some hundred megabytes.</summary>
    private const int MostFiles = 20;

    [Dependency] private partial Counter Files { get; }

    private readonly List<int> _spikes = [];
    private readonly Queue<string> _written = [];

    public override void Begin()
    {
        var path = PathOf($"profiler-log-{Files.Next}");
        Runtime.Current.Profiler.Start(path);
        _written.Enqueue(path);
        if (_written.Count > MostFiles)
            Forget(_written.Dequeue());
    }

    public override bool EndFrame()
    {
        // Frame 0 means that recording was switched on in the middle of this frame, which is therefore incomplete.
        var frame = Runtime.Current.Profiler.FrameNumber;
        if (frame > 0 && Runtime.Current.Time.UnscaledDelta > FrameDurationThreshold)
            _spikes.Add(frame);

        if (frame < FramesPerFile)
            return true;

        EndFile();
        Begin();
        return true;
    }

    public override Task End()
    {
        EndFile();
        return Runtime.Current.Profiler.Stop();
    }

    private static void Forget(string path)
    {
        try
        {
            File.Delete(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Cannot delete {path}: {exception.Message}");
        }
    }

    private void EndFile()
    {
        if (_spikes.Count > 0)
            Logger.WriteToFile(PathOf("spikes.txt"), $"File {Files.Next} spikes: {string.Join(", ", _spikes)}");

        _spikes.Clear();
        Files.Next++;
    }

    /// <summary>Numbers the files of all recordings of a run, so that no two files have the same name.</summary>
    private sealed class Counter
    {
        public int Next { get; set; }
    }
}
