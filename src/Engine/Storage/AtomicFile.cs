namespace Engine;

/// <summary>Replaces files atomically: after a crash, a file has either its old or its new content.</summary>
public static class AtomicFile
{
    private const int MostTries = 20;
    private const int MillisecondsBetweenTries = 10;

    /// <summary>The error code of Windows for a file that another program has open.</summary>
    private const int SharingViolation = unchecked((int)0x80070020);

    /// <param name="isPrivate">Whether only the user may read the file.</param>
    public static void Write(string path, Action<Stream> write, bool isPrivate = false)
    {
        var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        Directory.CreateDirectory(folder);
        var draft = Path.Combine(folder, $".{Path.GetFileName(path)}.{Guid.NewGuid():N}");
        try
        {
            using (var stream = new FileStream(draft, Options(isPrivate)))
            {
                write(stream);
                stream.Flush(flushToDisk: true);
            }

            Replace(path, draft);
            UnsavedFiles.Forget(path);
        }
        catch
        {
            File.Delete(draft);
            throw;
        }
    }

    /// <summary>Writes a file that the program can do without; a failure is only logged.</summary>
    /// <param name="what">The subject of the error message, as in "The preferences".</param>
    public static void TryWrite(string what, string path, Action<Stream> write)
    {
        try
        {
            Write(path, write);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            UnsavedFiles.Tell(what, path, exception);
        }
    }

    /// <summary>Moves a finished file to its place and replaces the old one, if there is one.</summary>
    public static void Replace(string path, string draft) => Insist(() => File.Move(draft, path, overwrite: true));

    /// <summary>Reads a whole file, even while another program replaces it.</summary>
    public static byte[] Read(string path)
    {
        byte[] content = [];
        Insist(() => content = File.ReadAllBytes(path));
        return content;
    }

    /// <summary>Retries for a moment on Windows, where a program that has the file open, such as a virus scanner, blocks others.</summary>
    private static void Insist(Action action)
    {
        for (var tries = 1; ; tries++)
        {
            try
            {
                action();
                return;
            }
            catch (Exception exception) when (OperatingSystem.IsWindows() && tries < MostTries && (exception is UnauthorizedAccessException || exception.HResult == SharingViolation))
            {
                Thread.Sleep(MillisecondsBetweenTries);
            }
        }
    }

    private static FileStreamOptions Options(bool isPrivate)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write, Share = FileShare.None };
        if (isPrivate && !OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        return options;
    }
}
