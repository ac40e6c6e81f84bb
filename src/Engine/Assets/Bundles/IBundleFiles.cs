namespace Engine;

/// <summary>Where a bundle's files come from.</summary>
internal interface IBundleFiles : IDisposable
{
    /// <summary>Paths with forward slashes, relative to the bundle.</summary>
    IReadOnlyCollection<string> Paths { get; }

    bool Has(string path);

    /// <summary>Tells one content of a file from another; none while it may still be changing.</summary>
    long? Stamp(string path);

    /// <summary>Reads a whole file; any thread may ask.</summary>
    byte[] Read(string path);
}
