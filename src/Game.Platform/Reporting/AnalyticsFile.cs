using System.Text;
using Game.Platform.Texts;

namespace Game.Platform.Reporting;

/// <summary>Stores the latest events beside the player's settings, one on each line. A full file is renamed to <see cref="OldPath"/>.</summary>
/// <param name="name">The name of the file without its extension.</param>
public sealed class AnalyticsFile(string name = "events") : IAnalyticsLogger, IDisposable
{
    private const int MaxFileBytes = 1 << 20;

    /// <summary>The prefix of events that live-ops rules send for each decision. They are so frequent that they would displace all others.</summary>
    private const string OfRules = "ra:";

    private readonly Runtime _runtime = Runtime.Current;
    private FileStream? _file;

    public string Path { get; } = System.IO.Path.Combine(Runtime.Current.Options.PersistentFolder, $"{name}.jsonl");

    public string OldPath { get; } = System.IO.Path.Combine(Runtime.Current.Options.PersistentFolder, $"{name}.old.jsonl");

    /// <summary>Whether to store the events of live-ops rules as well, for finding mistakes in rules.</summary>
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

    /// <summary>The whole content of the file.</summary>
    public byte[] Read()
    {
        Dispose();
        return File.Exists(Path) ? File.ReadAllBytes(Path) : [];
    }

    /// <summary>Removes the part that was read from the beginning of the file, if it is still there.</summary>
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
        if (_file.Length < MaxFileBytes)
            return;

        Dispose();
        try
        {
            File.Move(Path, OldPath, overwrite: true);
        }
        catch (FileNotFoundException)
        {
            // Another running copy of the game has already renamed the file.
        }
    }

    /// <summary>
    /// Opens the file unbuffered, so that a crash loses nothing, and shared, because another copy of the game may use the same settings.
    /// </summary>
    private FileStream Open()
    {
        Directory.CreateDirectory(_runtime.Options.PersistentFolder);
        return new FileStream(Path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite | FileShare.Delete, bufferSize: 0);
    }

    private sealed record Line(DateTime Time, string Event, IReadOnlyDictionary<string, string> Parameters);
}
