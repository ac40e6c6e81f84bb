using Microsoft.Diagnostics.NETCore.Client;

namespace Game.Platform.Profiling;

/// <summary>Dumps the memory of this program into files that debuggers and dotnet-dump open. They hold all that the program knows, and only its user may read them.</summary>
public sealed class MemorySnapshots
{
    public const string Folder = "MemorySnapshots";

    /// <summary>Each is as large as the program.</summary>
    private const int MostFiles = 3;

    private const UnixFileMode OwnerOnly = UnixFileMode.UserRead | UnixFileMode.UserWrite;

    /// <summary>Writes a dump to a path.</summary>
    public Action<string> Writer { get; init; } = Dump;

    /// <summary>Writes a dump, while the program stands still, and keeps no more than the latest three. Without room on the disk it only says so.</summary>
    public void Take(string path)
    {
        try
        {
            var folder = CreatePrivateFolder(Path.GetDirectoryName(path)!);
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

    private static DirectoryInfo CreatePrivateFolder(string path) =>
        OperatingSystem.IsWindows() ? Directory.CreateDirectory(path) : Directory.CreateDirectory(path, OwnerOnly | UnixFileMode.UserExecute);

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
            // Half of one is of no use.
            File.Delete(path);
            throw;
        }
    }
}
