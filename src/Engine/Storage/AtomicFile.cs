namespace Engine;

/// <summary>Replaces files so that a crash leaves either the old content or the new one.</summary>
public static class AtomicFile
{
    private const int MostTries = 20;
    private const int MillisecondsBetweenTries = 10;

    /// <summary>What Windows says of a file that somebody else has open.</summary>
    private const int SharingViolation = unchecked((int)0x80070020);

    /// <param name="isPrivate">Lets nobody but the user read the file.</param>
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

    /// <summary>The same for what the program can do without; the log tells when that does not work.</summary>
    /// <param name="what">Begins the sentence, as in "The preferences".</param>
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

    /// <summary>Puts a finished file in the place of another, if there is one.</summary>
    public static void Replace(string path, string draft) => Insist(() => File.Move(draft, path, overwrite: true));

    /// <summary>Reads a whole file, also while another program replaces it.</summary>
    public static byte[] Read(string path)
    {
        byte[] content = [];
        Insist(() => content = File.ReadAllBytes(path));
        return content;
    }

    /// <summary>Tries again for a moment on Windows, where whoever has a file open, such as a virus scanner, keeps others from it.</summary>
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
