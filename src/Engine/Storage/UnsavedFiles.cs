namespace Engine;

/// <summary>Tells in the log what the disk does not take.</summary>
/// <remarks>Whoever fails to write mostly tries again all the time. So each reason is told once, until there is another or the file has been written; and where a folder takes no files at all, the first one speaks for all.</remarks>
public static class UnsavedFiles
{
    private static readonly Lock Turn = new();

    /// <summary>The last reason, by file or folder.</summary>
    private static readonly Dictionary<string, int> Reasons = new(StringComparer.Ordinal);

    /// <param name="what">Begins the sentence, as in "The preferences".</param>
    /// <param name="path">The file.</param>
    /// <param name="exception">Why it could not be written.</param>
    public static void Tell(string what, string path, Exception exception)
    {
        var folder = FindFolder(path);
        var isClosed = IsClosed(folder, out var code, out var reason);
        var (place, cause) = isClosed ? (folder, code) : (path, exception.HResult);
        lock (Turn)
        {
            if (Reasons.TryGetValue(place, out var known) && known == cause)
                return;

            Reasons[place] = cause;
        }

        Log.Error(isClosed ? $"{what} and all else in {folder} cannot be saved: {reason}" : $"{what} cannot be saved: {exception.Message}");
    }

    /// <summary>A file could be written, so that its next failure is news.</summary>
    /// <param name="isNew">Its folder takes files again.</param>
    public static void Forget(string path, bool isNew = false)
    {
        lock (Turn)
        {
            if (Reasons.Count == 0)
                return;

            Reasons.Remove(path);
            if (isNew)
                Reasons.Remove(FindFolder(path));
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

    /// <summary>Whether a folder takes no files, and why.</summary>
    private static bool IsClosed(string folder, out int code, out string reason)
    {
        var file = Path.Combine(folder, $".{Guid.NewGuid():N}");
        try
        {
            new FileStream(file, FileMode.CreateNew, FileAccess.Write, FileShare.None, bufferSize: 0, FileOptions.DeleteOnClose).Dispose();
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
