namespace Engine;

/// <summary>The source of a bundle's files: a folder or a packed file.</summary>
internal interface IBundleFiles : IDisposable
{
    /// <summary>Paths with forward slashes, relative to the bundle.</summary>
    IReadOnlyCollection<string> Paths { get; }

    bool Has(string path);

    /// <summary>A number that changes with the file's content; null while the file may still be changing.</summary>
    long? Stamp(string path);

    /// <summary>Reads a whole file. Callable from any thread.</summary>
    byte[] Read(string path);
}
