namespace Engine;

/// <summary>Where a bundle's files come from.</summary>
internal interface IBundleFiles : IDisposable
{
    /// <summary>Paths with forward slashes, relative to the bundle.</summary>
    IReadOnlyCollection<string> Paths { get; }

    /// <summary>Reads a whole file; any thread may ask.</summary>
    byte[] Read(string path);
}
