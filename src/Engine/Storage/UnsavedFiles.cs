namespace Engine;

/// <summary>Logs files that could not be written.</summary>
/// <remarks>
/// Failed writes are mostly repeated all the time. So each reason is logged once for a file, until the reason changes or the file has
/// been written. Folders that are full, read-only or not accessible for the same reason are logged together.
/// </remarks>
public static class UnsavedFiles
{
    private const int MillisecondsBetweenTrials = 10_000;

    private static readonly Lock Turn = new();

    /// <summary>The error code that was last logged for each file.</summary>
    private static readonly Dictionary<string, int> Reasons = new(StringComparer.Ordinal);

    /// <summary>The error codes of folders in which no file can be written.</summary>
    private static readonly Dictionary<string, int> ClosedFolders = new(StringComparer.Ordinal);

    /// <summary>The content of test files. It is larger than a few bytes, so that an almost full disk counts as full.</summary>
    private static readonly byte[] Sample = new byte[1 << 16];

    /// <summary>The time at which all folders on the list are tested again, in milliseconds since the machine started.</summary>
    private static long _nextTrial;

    /// <param name="what">The subject of the message, as in "The preferences".</param>
    /// <param name="path">The file.</param>
    /// <param name="exception">The exception of the failed write.</param>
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

    /// <summary>
    /// Notes that a file was written, so that its next failure is logged again, as are failures in folders that are writable again.
    /// </summary>
    public static void Forget(string path)
    {
        string[] doubtful;
        lock (Turn)
        {
            Reasons.Remove(path);
            if (ClosedFolders.Count == 0)
                return;

            // Other folders are tested by writing a file, which must not delay every successful write.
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

    /// <summary>The folder of a file or, if it does not exist, its nearest existing parent.</summary>
    private static string FindFolder(string path)
    {
        var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        while (!Path.Exists(folder) && Path.GetDirectoryName(folder) is { } parent)
            folder = parent;

        return folder;
    }

    /// <summary>
    /// Whether the nearest common parent of two folders is not writable either. The reason must be the same, because the root is hardly
    /// ever writable.
    /// </summary>
    private static bool AreClosedTogether(string one, string other, int code)
    {
        var shared = one;
        while (shared != null && shared != other && !other.StartsWith(shared + Path.DirectorySeparatorChar, StringComparison.Ordinal))
            shared = Path.GetDirectoryName(shared);

        return shared != null && IsClosed(shared, out var cause, out _) && cause == code;
    }

    /// <summary>Whether no file can be written in a folder, with the reason.</summary>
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
