using System.Collections.Concurrent;
using System.Text;

namespace Game.Platform.Profiling;

/// <summary>Appends lines to text files on a separate thread, so that no frame waits for the disk.</summary>
/// <remarks>Lines that cannot be written are dropped with a warning, for example because the disk is full.</remarks>
public sealed class AsyncFileWriter : IDisposable
{
    /// <summary>The number of lines that are written at a time, over all files.</summary>
    private const int BatchSize = 120;

    /// <summary>The number of lines that can wait for a file. Further ones are dropped.</summary>
    private const int MostWaiting = 50_000;

    /// <summary>Size in bytes above which a file is renamed and replaces the previous full file. A new file then begins.</summary>
    private const int MaxFileBytes = 16 << 20;

    private readonly ConcurrentDictionary<string, ConcurrentQueue<string>> _buffer = [];
    private readonly HashSet<string> _failing = [];
    private readonly StringBuilder _text = new();
    private readonly ManualResetEventSlim _isOver = new();
    private readonly Thread _writingThread;

    /// <param name="sleepTime">Milliseconds between two writes.</param>
    public AsyncFileWriter(int sleepTime = 1000)
    {
        _writingThread = new Thread(() => WriteLoop(sleepTime)) { IsBackground = true, Name = nameof(AsyncFileWriter) };
        _writingThread.Start();
    }

    /// <summary>Adds a line. Thread-safe.</summary>
    public void WriteToFile(string file, string content)
    {
        var lines = _buffer.GetOrAdd(file, static _ => []);
        if (lines.Count < MostWaiting)
            lines.Enqueue(content);
    }

    /// <summary>Writes all waiting lines.</summary>
    public void Dispose()
    {
        _isOver.Set();
        _writingThread.Join();
        WriteBatch(int.MaxValue);
    }

    /// <summary>Writes up to this number of lines, file by file.</summary>
    private void WriteBatch(int size = BatchSize)
    {
        var taken = 0;
        foreach (var (file, lines) in _buffer)
        {
            // An empty queue counts as one line, too.
            while (taken++ < size && lines.TryDequeue(out var line))
                _text.AppendLine(line);

            if (_text.Length > 0)
                Append(file, _text.AppendLine().ToString());

            _text.Clear();
        }
    }

    private static void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.AppendAllText(file, text);
        if (new FileInfo(file).Length >= MaxFileBytes)
            File.Move(file, Path.ChangeExtension(file, "old" + Path.GetExtension(file)), overwrite: true);
    }

    private void WriteLoop(int sleepTime)
    {
        while (!_isOver.Wait(sleepTime))
            WriteBatch();
    }

    private void Append(string file, string text)
    {
        try
        {
            Write(file, text);
            _failing.Remove(file);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Warns only once, because a full disk affects many lines.
            if (_failing.Add(file))
                Log.Warning($"Lines are missing in {file}: {exception.Message}");
        }
    }
}
