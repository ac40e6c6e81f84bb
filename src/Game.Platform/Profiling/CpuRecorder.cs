namespace Game.Platform.Profiling;

/// <summary>Has the engine's profiler record each frame, in files of 300 frames, and lists the slow ones.</summary>
internal sealed partial class CpuRecorder(string folder) : FrameRecorder(folder)
{
    public const string Folder = "CPUProfiler";

    private const int FramesPerFile = 300;
    private const float FrameDurationThreshold = 0.017f;

    /// <summary>Together they are some hundred megabytes at most.</summary>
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
        // The console switches it on in the middle of a frame, which the recording does not have.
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

    /// <summary>Goes on from one recording to the next, so that no two files of a run have the same number.</summary>
    private sealed class Counter
    {
        public int Next { get; set; }
    }
}
