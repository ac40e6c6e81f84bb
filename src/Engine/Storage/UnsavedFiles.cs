namespace Engine;

/// <summary>Tells in the log what the disk does not take.</summary>
/// <remarks>Whoever fails to write mostly tries again all the time. So each reason is told once, until there is another or the file has been written; and one line speaks for all folders that are full, read-only or somebody else's together.</remarks>
public static class UnsavedFiles
{
    private const int MillisecondsBetweenTrials = 10_000;

    private static readonly Lock Turn = new();

    /// <summary>The last reason, by file.</summary>
    private static readonly Dictionary<string, int> Reasons = new(StringComparer.Ordinal);

    /// <summary>The same for folders that take no files at all.</summary>
    private static readonly Dictionary<string, int> ClosedFolders = new(StringComparer.Ordinal);

    /// <summary>Nearly full is full.</summary>
    private static readonly byte[] Sample = new byte[1 << 16];

    /// <summary>When folders are tried again in which nothing was written, in milliseconds of the machine.</summary>
    private static long _nextTrial;

    /// <param name="what">Begins the sentence, as in "The preferences".</param>
    /// <param name="path">The file.</param>
    /// <param name="exception">Why it could not be written.</param>
    public static void Tell(string what, string path, Exception exception)
    {
        var folder = FindFolder(path);
        var isClosed = IsClosed(folder, out var code, out var reason);
        lock (Turn)
        {
            var isKnown = isClosed
                ? ClosedFolders.Any(closed => closed.Value == code && AreClosedTogether(closed.Key, folder, code))
                : Reasons.TryGetValue(path, out var known) && known == exception.HResult;
            if (isKnown)
                return;

            if (isClosed)
                ClosedFolders[folder] = code;
            else
                Reasons[path] = exception.HResult;
        }

        Log.Error(isClosed ? $"Nothing can be saved: {reason}" : $"{what} cannot be saved: {exception.Message}");
    }

    /// <summary>A file could be written, so that its next failure is news, and that of all folders that take files again.</summary>
    public static void Forget(string path)
    {
        string[] doubtful;
        lock (Turn)
        {
            Reasons.Remove(path);
            if (ClosedFolders.Count == 0)
                return;

            // Folders elsewhere are tried by writing there, which other files must not wait for all the time.
            var now = Environment.TickCount64;
            var isDue = now >= _nextTrial;
            var file = Path.GetFullPath(path);
            doubtful = [.. ClosedFolders.Keys.Where(folder => isDue || file.StartsWith(folder + Path.DirectorySeparatorChar, StringComparison.Ordinal))];
            if (isDue)
                _nextTrial = now + MillisecondsBetweenTrials;
        }

        foreach (var folder in doubtful.Where(static folder => !IsClosed(folder, out _, out _)))
        {
            lock (Turn)
                ClosedFolders.Remove(folder);
        }
    }

    /// <summary>The folder of a file, or what there is of the way to it.</summary>
    private static string FindFolder(string path)
    {
        var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        while (!Path.Exists(folder) && Path.GetDirectoryName(folder) is { } parent)
            folder = parent;

        return folder;
    }

    /// <summary>Whether what two folders lie in takes no files either. Everything lies in the root, which mostly takes none.</summary>
    private static bool AreClosedTogether(string one, string other, int code)
    {
        var shared = one;
        while (shared != null && shared != other && !other.StartsWith(shared + Path.DirectorySeparatorChar, StringComparison.Ordinal))
            shared = Path.GetDirectoryName(shared);

        return shared != null && IsClosed(shared, out var cause, out _) && cause == code;
    }

    /// <summary>Whether a folder takes no files, and why.</summary>
    private static bool IsClosed(string folder, out int code, out string reason)
    {
        var file = Path.Combine(folder, $".{Guid.NewGuid():N}");
        try
        {
            using var sample = new FileStream(file, FileMode.CreateNew, FileAccess.Write, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose);
            sample.Write(Sample);
            (code, reason) = (0, "");
            return false;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            (code, reason) = (exception.HResult, exception.Message.Replace(file, folder, StringComparison.Ordinal));
            return true;
        }
    }
}
