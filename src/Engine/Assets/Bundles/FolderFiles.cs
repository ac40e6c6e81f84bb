namespace Engine;

/// <summary>A bundle that is a folder of files.</summary>
internal sealed class FolderFiles(string folder) : IBundleFiles
{
    public IReadOnlyCollection<string> Paths =>
        [.. Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
            .Select(path => Path.GetRelativePath(folder, path).Replace('\\', '/'))
            .Order(StringComparer.Ordinal)];

    public byte[] Read(string path) => File.ReadAllBytes(Path.Combine(folder, path));

    public void Dispose()
    {
    }
}
