using System.Globalization;

namespace Game.Platform.Profiling;

/// <summary>Writes down how the program runs, into folders beside the player's settings, for whoever looks for what makes it slow or large.</summary>
public sealed partial class ProfilerLogger : IRuntimeService, IDisposable
{
    [Dependency] private partial MemorySnapshots Snapshots { get; }

    private static readonly string[] Folders = [MemorySnapshots.Folder, CpuRecorder.Folder, HeapRecorder.Folder, FpsRecorder.Folder, CollectionRecorder.Folder];

    /// <summary>Recordings of each kind that stay.</summary>
    private const int MostRecordings = 3;

    private readonly Dictionary<string, FrameRecorder> _running = [];
    private readonly Lazy<AsyncFileWriter> _writer = new(static () => new AsyncFileWriter());
    private Runtime _runtime = null!;

    /// <summary>What each frame is spent on, and which ones were slow.</summary>
    public bool ProfileCpu
    {
        get => _running.ContainsKey(CpuRecorder.Folder);
        set => Switch(CpuRecorder.Folder, value, static folder => new CpuRecorder(folder));
    }

    /// <summary>How full the managed memory is, frame by frame.</summary>
    public bool RecordHeapUsage
    {
        get => _running.ContainsKey(HeapRecorder.Folder);
        set => Switch(HeapRecorder.Folder, value, static folder => new HeapRecorder(folder));
    }

    /// <summary>How long each frame takes.</summary>
    public bool RecordFPS
    {
        get => _running.ContainsKey(FpsRecorder.Folder);
        set => Switch(FpsRecorder.Folder, value, static folder => new FpsRecorder(folder));
    }

    /// <summary>The local time as it stands in names and lines.</summary>
    public string Timestamp => _runtime.Time.LocalNow.ToString("yyyy-MM-dd--HH-mm-ss", CultureInfo.InvariantCulture);

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        runtime.Loop.On(FramePhase.EndOfFrame, EndFrame, order: int.MaxValue);
    }

    /// <summary>Waits until the managed memory is nearly full, and shows what it holds before and after it is cleared.</summary>
    public void RecordNextGC() => Switch(CollectionRecorder.Folder, isOn: true, static folder => new CollectionRecorder(folder));

    /// <summary>Shows what the program's memory holds now; it stands still meanwhile.</summary>
    public void TakeMemorySnapshot() => TakeMemorySnapshot("");

    /// <param name="path">The file; a new one beside the others if that is empty.</param>
    public void TakeMemorySnapshot(string path) => Snapshots.Take(path.Length > 0 ? path : Path.Combine(FolderOf(MemorySnapshots.Folder), "snapshot.snap"));

    /// <summary>Clears the folders.</summary>
    /// <exception cref="IOException">One of them cannot be deleted; the later ones are still there.</exception>
    public void DeleteAllFiles()
    {
        foreach (var folder in Folders.Select(folder => Path.Combine(_runtime.Options.PersistentFolder, folder)).Where(Directory.Exists))
            Directory.Delete(folder, recursive: true);
    }

    /// <summary>Adds a line with the time to a file, a little later.</summary>
    public void WriteToFile(string file, string content) => _writer.Value.WriteToFile(file, $"[{Timestamp}] {content}");

    public void Dispose()
    {
        foreach (var recorder in _running.Values)
            recorder.End().GetAwaiter().GetResult();

        _running.Clear();
        if (_writer.IsValueCreated)
            _writer.Value.Dispose();
    }

    private string FolderOf(string kind) => Path.Combine(_runtime.Options.PersistentFolder, kind, Timestamp);

    /// <summary>Makes room for one more.</summary>
    private void DeleteOld(string kind)
    {
        try
        {
            var folder = new DirectoryInfo(Path.Combine(_runtime.Options.PersistentFolder, kind));
            foreach (var old in folder.Exists ? folder.GetDirectories().OrderByDescending(static recording => recording.Name, StringComparer.Ordinal).Skip(MostRecordings - 1) : [])
                old.Delete(recursive: true);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Old recordings stay: {exception.Message}");
        }
    }

    private void Switch(string kind, bool isOn, Func<string, FrameRecorder> make)
    {
        if (isOn == _running.ContainsKey(kind))
            return;

        if (isOn)
        {
            DeleteOld(kind);
            var recorder = make(FolderOf(kind));
            _running.Add(kind, recorder);
            recorder.Begin();
        }
        else if (_running.Remove(kind, out var running))
        {
            running.End().Forget();
        }
    }

    private void EndFrame()
    {
        foreach (var (kind, recorder) in _running)
        {
            if (!recorder.EndFrame())
                _running.Remove(kind);
        }
    }
}
