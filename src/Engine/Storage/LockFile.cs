namespace Engine;

/// <summary>Mutual exclusion between programs: one at a time holds a file open, until it closes it or is gone.</summary>
/// <remarks>A named mutex would do the same, but on Linux needs memory in a file, and ends a program that finds the disk full.</remarks>
public static class LockFile
{
    private const string Folder = "locks";

    // What Windows, Linux and a Mac say of a file that somebody else holds.
    private const int WindowsHeld = unchecked((int)0x80070020);
    private const int LinuxHeld = 11;
    private const int MacHeld = 35;

    /// <param name="path">What only one program may use: a file, or just a name in a folder.</param>
    /// <param name="held">Lets the next one in once it is disposed. None where the folder takes no file: better two programs than none.</param>
    /// <returns>False while another program holds it.</returns>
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
