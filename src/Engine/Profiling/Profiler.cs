namespace Engine;

/// <summary>Profiler: records what each frame of a runtime spends its time on, and writes that in Chrome's trace format.</summary>
/// <remarks>Only the thread that steps the runtime uses it. While nothing is recorded, it costs a comparison wherever something could be.</remarks>
public sealed class Profiler
{
    private readonly Runtime _runtime;
    private FrameRecording? _spare;
    private string _path = "";
    private Task _writing = Task.CompletedTask;

    internal Profiler(Runtime runtime) => _runtime = runtime;

    public bool IsRecording => Recording != null;

    /// <summary>The number under which the recording has the frame whose length is <see cref="Time.UnscaledDelta"/> now; 0 before the first one.</summary>
    public int FrameNumber => Recording?.FrameNumber ?? 0;

    internal FrameRecording? Recording { get; private set; }

    /// <summary>Records from the next frame on. What was recorded before goes into its own file.</summary>
    /// <param name="path">The file, which is there once the recording has ended. It holds the latest frames, if there are too many.</param>
    public void Start(string path)
    {
        Stop().Forget();
        _path = path;
        Recording = Interlocked.Exchange(ref _spare, null) ?? new FrameRecording(_runtime.Options.RealClock);
        Recording.Begin();
    }

    /// <summary>Ends the recording.</summary>
    /// <returns>Ends when the file is there, or cannot be written, of which the log tells.</returns>
    public Task Stop()
    {
        if (Recording is not { } recording)
            return _writing;

        Recording = null;
        var path = _path;
        if (_writing.IsCompleted)
            return _writing = Task.Run(() => Write(recording, path));

        // Where the disk is slower than the frames, they would fill the memory.
        Log.Warning($"{path} is missing, since the recording before it is still being written.");
        return _writing;
    }

    /// <summary>Adds what happens until the scope ends to the recording, if there is one.</summary>
    /// <param name="subject">A type, a delegate or a name.</param>
    /// <param name="detail">What it does.</param>
    public Scope Measure(object subject, string? detail = null) => Recording is { } recording ? new Scope(recording, subject, detail) : default;

    /// <summary>Calls something, and adds it to the recording under the name of the subject's class.</summary>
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

    /// <summary>The time of something that is recorded.</summary>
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
