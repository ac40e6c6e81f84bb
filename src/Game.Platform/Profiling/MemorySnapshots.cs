using Microsoft.Diagnostics.NETCore.Client;

namespace Game.Platform.Profiling;

/// <summary>
/// Writes memory dumps of this program, for debuggers and dotnet-dump. They contain all data of the program, so that only its user may read them.
/// </summary>
public sealed class MemorySnapshots
{
    public const string Folder = "MemorySnapshots";

    /// <summary>The number of dumps to keep. Each is as large as the program's memory.</summary>
    private const int MostFiles = 3;

    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Writes a dump to a path.</summary>
    public Action<string> Writer { get; init; } = Dump;

    /// <summary>
    /// Writes a dump, during which the program is stopped, and deletes all but the
    /// latest three. Without enough space on the disk, it only logs a warning.
    /// </summary>
    public void Take(string path)
    {
        try
        {
            var folder = PrivateFolder.Create(Path.GetDirectoryName(path)!);
            if (new DriveInfo(folder.FullName).AvailableFreeSpace < Environment.WorkingSet)
                throw new IOException("There is no room for it on the disk.");

            Write(path);
            DeleteOld();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"Cannot write {path}: {exception.Message}");
        }
    }

    private static void DeleteOld()
    {
        var folders = new[] { Folder, CollectionRecorder.Folder }.Select(static name => new DirectoryInfo(Path.Combine(Runtime.Current.Options.PersistentFolder, name)));
        var all = folders.Where(static folder => folder.Exists).SelectMany(static folder => folder.EnumerateFiles("*.snap", SearchOption.AllDirectories));
        foreach (var old in all.OrderByDescending(static file => file.LastWriteTimeUtc).Skip(MostFiles).ToArray())
        {
            old.Delete();
            if (!old.Directory!.EnumerateFileSystemInfos().Any())
                old.Directory.Delete();
        }
    }

    private static void Dump(string path)
    {
        try
        {
            new DiagnosticsClient(Environment.ProcessId).WriteDump(DumpType.WithHeap, path);
        }
        catch (Exception exception) when (exception is DiagnosticsClientException or TimeoutException)
        {
            throw new IOException(exception.Message, exception);
        }
    }

    private void Write(string path)
    {
        try
        {
            Writer(path);
            if (!OperatingSystem.IsWindows())
                File.SetUnixFileMode(path, OwnerOnly);
        }
        catch
        {
            // Deletes an incomplete dump, which is useless.
            File.Delete(path);
            throw;
        }
    }
}
