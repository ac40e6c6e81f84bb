namespace Engine;

/// <summary>A bundle that is a folder of files.</summary>
internal sealed class FolderFiles(string folder) : IBundleFiles
{
    public IReadOnlyCollection<string> Paths => FolderListing.Of(folder).Paths;

    public bool Has(string path) => File.Exists(Path.Combine(folder, path));

    public long? Stamp(string path)
    {
        var file = new FileInfo(Path.Combine(folder, path));
        // Two changes within one tick of the file system's clock have the same time stamp. On FAT, a tick lasts two seconds.
        return file.Exists && DateTime.UtcNow - file.LastWriteTimeUtc > FolderListing.SurelyOver
            ? file.LastWriteTimeUtc.Ticks * 31 + file.Length
            : null;
    }

    public byte[] Read(string path) => File.ReadAllBytes(Path.Combine(folder, path));

    public void Dispose()
    {
    }
}
