namespace Backend.Hosting;

/// <summary>Files that other users of the machine cannot read.</summary>
internal static class PrivateFile
{
    /// <summary>True if the file does not exist yet.</summary>
    /// <exception cref="InvalidDataException">The path is a folder.</exception>
    public static bool IsMissing(string path) => Directory.Exists(path) ? throw new InvalidDataException($"{path} is a folder, and has to be a file.") : !File.Exists(path);

    public static FileStream Create(string path)
    {
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;

        return new FileStream(path, options);
    }
}
