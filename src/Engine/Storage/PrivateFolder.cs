namespace Engine;

/// <summary>Folders that other users of the machine cannot read.</summary>
public static class PrivateFolder
{
    /// <summary>Creates the folder if it is missing. An existing one keeps its rights, since its owner may have changed them.</summary>
    public static DirectoryInfo Create(string path) =>
        OperatingSystem.IsWindows() ? Directory.CreateDirectory(path) : Directory.CreateDirectory(path, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);

    /// <summary>Does nothing if the folder cannot be created. The first write reports that.</summary>
    public static void TryCreate(string path)
    {
        try
        {
            Create(path);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // As described above.
        }
    }
}
