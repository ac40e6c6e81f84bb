namespace Engine;

/// <summary>Records how long each part of a runtime's frames takes, and writes it in Chrome's trace format.</summary>
/// <remarks>
/// Not thread-safe: only the thread that steps the runtime uses it. While it does not record, each measured place costs one comparison.
/// </remarks>
public sealed class Profiler
{
    private readonly Runtime _runtime;
    private FrameRecording? _spare;
    private string _path = "";
    private Task _writing = Task.CompletedTask;

    internal Profiler(Runtime runtime) => _runtime = runtime;

    public bool IsRecording => Recording != null;

    /// <summary>
    /// The number that the recording gives to the frame whose length is now <see cref="Time.UnscaledDelta"/>; 0 before the first one.
    /// </summary>
    public int FrameNumber => Recording?.FrameNumber ?? 0;

    internal FrameRecording? Recording { get; private set; }

    /// <summary>Starts a recording with the next frame. A running recording ends and is written to its own file.</summary>
    /// <param name="path">The file, which is written when the recording ends. If there are too many frames, it holds the latest ones.</param>
    public void Start(string path)
    {
        Stop().Forget();
        _path = path;
        Recording = Interlocked.Exchange(ref _spare, null) ?? new FrameRecording(_runtime.Options.RealClock);
        Recording.Begin();
    }

    /// <summary>Ends the recording.</summary>
    /// <returns>Completes when the file is written; if that fails, the error is logged.</returns>
    public Task Stop()
    {
        if (Recording is not { } recording)
            return _writing;

        Recording = null;
        var path = _path;
        if (_writing.IsCompleted)
            return _writing = Task.Run(() => Write(recording, path));

        // On a slow disk, recordings that wait to be written would fill the memory, so this one is dropped.
        Log.Warning($"{path} is missing, since the recording before it is still being written.");
        return _writing;
    }

    /// <summary>Measures the time until the returned scope is disposed of, if a recording runs.</summary>
    /// <param name="subject">A type, a delegate or a name.</param>
    /// <param name="detail">The operation, for example a method name.</param>
    public Scope Measure(object subject, string? detail = null) => Recording is { } recording ? new Scope(recording, subject, detail) : default;

    /// <summary>Calls an action and records its time under the name of the subject's class.</summary>
    public void Call<T>(Action<T> action, T subject, string detail) where T : class
    {
        using (Measure(subject.GetType(), detail))
            action(subject);
    }

    private void Write(FrameRecording recording, string path)
    {
        try
        {
            AtomicFile.Write(path, recording.Write);
        }
        catch (Exception exception)
        {
            Log.Warning($"Cannot write {path}: {exception.Message}");
        }

        recording.Clear();
        _spare = recording;
    }

    /// <summary>Measures the time until it is disposed of.</summary>
    public readonly ref struct Scope
    {
        private readonly FrameRecording? _recording;
        private readonly object _subject;
        private readonly string? _detail;
        private readonly double _start;

        internal Scope(FrameRecording recording, object subject, string? detail) =>
            (_recording, _subject, _detail, _start) = (recording, subject, detail, recording.Now);

        public void Dispose() => _recording?.Add(_subject, _detail, _start);
    }
}
