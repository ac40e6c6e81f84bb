using System.Text;
using Game.Platform.Texts;

namespace Game.Platform.Reporting;

/// <summary>Keeps the latest events beside the player's settings, one a line; when the file is full, it becomes the old one.</summary>
/// <param name="name">That of the file, without its ending.</param>
public sealed class AnalyticsFile(string name = "events") : IAnalyticsLogger, IDisposable
{
    private const int LongestFile = 1 << 20;

    /// <summary>What the rules of live-ops report of each of their decisions, which would push out all else.</summary>
    private const string OfRules = "ra:";

    private readonly Runtime _runtime = Runtime.Current;
    private FileStream? _file;

    public string Path { get; } = System.IO.Path.Combine(Runtime.Current.Options.PersistentFolder, $"{name}.jsonl");

    public string OldPath { get; } = System.IO.Path.Combine(Runtime.Current.Options.PersistentFolder, $"{name}.old.jsonl");

    /// <summary>Whoever looks for a mistake in the rules of live-ops wants to read their reports here, too.</summary>
    public bool KeepsRules { get; set; }

    public void LogEvent(string eventId, IReadOnlyDictionary<string, string> parameters, bool timed)
    {
        if (!KeepsRules && eventId.StartsWith(OfRules, StringComparison.Ordinal))
            return;

        try
        {
            Write(JsonText.Write(new Line(_runtime.Time.UtcNow, eventId, parameters)) + "\n");
            UnsavedFiles.Forget(Path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            UnsavedFiles.Tell("Events", Path, exception);
        }
    }

    /// <summary>Everything in the file.</summary>
    public byte[] Read()
    {
        Dispose();
        return File.Exists(Path) ? File.ReadAllBytes(Path) : [];
    }

    /// <summary>Drops from the file what was read of it, unless that is no longer there.</summary>
    public void Forget(byte[] read)
    {
        var all = Read();
        if (all.AsSpan().StartsWith(read))
            AtomicFile.Write(Path, file => file.Write(all.AsSpan(read.Length)));
    }

    public void Dispose()
    {
        _file?.Dispose();
        _file = null;
    }

    private void Write(string line)
    {
        _file ??= Open();
        _file.Write(Encoding.UTF8.GetBytes(line));
        if (_file.Length < LongestFile)
            return;

        Dispose();
        try
        {
            File.Move(Path, OldPath, overwrite: true);
        }
        catch (FileNotFoundException)
        {
            // Another program with the same settings was quicker.
        }
    }

    /// <summary>Unbuffered, so that a crash loses nothing, and shared, as two programs may have the same settings.</summary>
    private FileStream Open()
    {
        Directory.CreateDirectory(_runtime.Options.PersistentFolder);
        return new FileStream(Path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
    }

    private sealed record Line(DateTime Time, string Event, IReadOnlyDictionary<string, string> Parameters);
}
