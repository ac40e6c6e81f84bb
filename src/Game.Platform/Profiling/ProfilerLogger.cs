using System.Globalization;

namespace Game.Platform.Profiling;

/// <summary>Records the performance of the program in folders beside the player's settings, to find slow code and memory leaks.</summary>
public sealed partial class ProfilerLogger : IRuntimeService, IDisposable
{
    [Dependency] private partial MemorySnapshots Snapshots { get; }

    private static readonly string[] Folders = [MemorySnapshots.Folder, CpuRecorder.Folder, HeapRecorder.Folder, FpsRecorder.Folder, CollectionRecorder.Folder];

    /// <summary>The number of recordings of each kind to keep.</summary>
    private const int MostRecordings = 3;

    private readonly Dictionary<string, FrameRecorder> _running = [];
    private readonly Lazy<AsyncFileWriter> _writer = new(static () => new AsyncFileWriter());
    private Runtime _runtime = null!;

    /// <summary>Whether to record how each frame spends its time, and list the slow ones.</summary>
    public bool ProfileCpu
    {
        get => _running.ContainsKey(CpuRecorder.Folder);
        set => Switch(CpuRecorder.Folder, value, static folder => new CpuRecorder(folder));
    }

    /// <summary>Whether to record the use of the managed memory in each frame.</summary>
    public bool RecordHeapUsage
    {
        get => _running.ContainsKey(HeapRecorder.Folder);
        set => Switch(HeapRecorder.Folder, value, static folder => new HeapRecorder(folder));
    }

    /// <summary>Whether to record the duration of each frame.</summary>
    public bool RecordFPS
    {
        get => _running.ContainsKey(FpsRecorder.Folder);
        set => Switch(FpsRecorder.Folder, value, static folder => new FpsRecorder(folder));
    }

    /// <summary>The local time, as used in file names and lines.</summary>
    public string Timestamp => _runtime.Time.LocalNow.ToString("yyyy-MM-dd--HH-mm-ss", CultureInfo.InvariantCulture);

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        runtime.Loop.On(FramePhase.EndOfFrame, EndFrame, order: int.MaxValue);
    }

    /// <summary>Takes memory snapshots before and after a garbage collection, as soon as the managed memory is nearly full.</summary>
    public void RecordNextGC() => Switch(CollectionRecorder.Folder, isOn: true, static folder => new CollectionRecorder(folder));

    /// <summary>Takes a memory snapshot. The program is stopped meanwhile.</summary>
    public void TakeMemorySnapshot() => TakeMemorySnapshot("");

    /// <param name="path">The target file; if empty, a new one in the folder of snapshots.</param>
    public void TakeMemorySnapshot(string path) => Snapshots.Take(path.Length > 0 ? path : Path.Combine(FolderOf(MemorySnapshots.Folder), "snapshot.snap"));

    /// <summary>Deletes all recordings.</summary>
    /// <exception cref="IOException">A folder cannot be deleted. The following ones are not deleted either.</exception>
    public void DeleteAllFiles()
    {
        foreach (var folder in Folders.Select(folder => Path.Combine(_runtime.Options.PersistentFolder, folder)).Where(Directory.Exists))
            Directory.Delete(folder, recursive: true);
    }

    /// <summary>Adds a line with a timestamp to a file, with a short delay.</summary>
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

    /// <summary>Deletes old recordings, to make space for a new one.</summary>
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
