namespace Engine;

/// <summary>A lock between programs: the program that holds it keeps a file open until it releases the lock or ends.</summary>
/// <remarks>No named mutex, because on Linux that needs shared memory in a file, and crashes the program when the disk is full.</remarks>
public static class LockFile
{
    private const string Folder = "locks";

    // The error codes of Windows, Linux and macOS for a file that another program has locked.
    private const int WindowsHeld = unchecked((int)0x80070020);
    private const int LinuxHeld = 11;
    private const int MacHeld = 35;

    /// <param name="path">The resource to lock: a file, or just a name in a folder.</param>
    /// <param name="held">
    /// Releases the lock when disposed of. Null if the folder cannot be written: the program then runs without a lock.
    /// </param>
    /// <returns>False while another program holds the lock.</returns>
    public static bool TryTake(string path, out IDisposable? held)
    {
        held = null;
        try
        {
            var folder = Path.Combine(Path.GetDirectoryName(Path.GetFullPath(path))!, Folder);
            Directory.CreateDirectory(folder);
            held = new FileStream(Path.Combine(folder, Path.GetFileName(path)), FileMode.OpenOrCreate, FileAccess.Read, FileShare.None);
            return true;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return exception.HResult is not (WindowsHeld or LinuxHeld or MacHeld);
        }
    }
}
