using System.Collections.Concurrent;
using System.Text;

namespace Game.Platform.Profiling;

/// <summary>Appends lines to text files on a thread of its own, so that no frame waits for the disk.</summary>
/// <remarks>What cannot be written is missing in the file, and nowhere else: a disk may be full, or somebody else's.</remarks>
public sealed class AsyncFileWriter : IDisposable
{
    /// <summary>Lines that one visit takes along, over all files.</summary>
    private const int BatchSize = 120;

    /// <summary>Lines of a file that wait at most: some minutes of a game that is faster than the visits.</summary>
    private const int MostWaiting = 50_000;

    /// <summary>Bytes after which a file becomes the old one.</summary>
    private const int LongestFile = 16 << 20;

    private readonly ConcurrentDictionary<string, ConcurrentQueue<string>> _buffer = [];
    private readonly HashSet<string> _failing = [];
    private readonly StringBuilder _text = new();
    private readonly ManualResetEventSlim _isOver = new();
    private readonly Thread _writingThread;

    /// <param name="sleepTime">Milliseconds between two visits to the disk.</param>
    public AsyncFileWriter(int sleepTime = 1000)
    {
        _writingThread = new Thread(() => WriteLoop(sleepTime)) { IsBackground = true, Name = nameof(AsyncFileWriter) };
        _writingThread.Start();
    }

    /// <summary>Any thread may ask.</summary>
    public void WriteToFile(string file, string content)
    {
        var lines = _buffer.GetOrAdd(file, static _ => []);
        if (lines.Count < MostWaiting)
            lines.Enqueue(content);
    }

    /// <summary>Writes whatever still waits.</summary>
    public void Dispose()
    {
        _isOver.Set();
        _writingThread.Join();
        WriteBatch(int.MaxValue);
    }

    /// <summary>One visit to the disk: writes up to so many lines, the first files first.</summary>
    private void WriteBatch(int size = BatchSize)
    {
        var taken = 0;
        foreach (var (file, lines) in _buffer)
        {
            // Finding nothing counts as well.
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
        if (new FileInfo(file).Length >= LongestFile)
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
            // A disk that is full stays so for many lines.
            if (_failing.Add(file))
                Log.Warning($"Lines are missing in {file}: {exception.Message}");
        }
    }
}
