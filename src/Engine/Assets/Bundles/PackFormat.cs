namespace Engine;

/// <summary>The layout of a packed bundle: header, index, then the files one after another.</summary>
/// <remarks>Header: mark, version, length and checksum of the index, length of the whole file. All numbers are little-endian.</remarks>
internal static class PackFormat
{
    public const uint Mark = 0x4B415042; // "BPAK"
    public const int Version = 1;
    public const int HeaderLength = 24;
    public const int LongestFile = 256 << 20;
}

/// <summary>A file inside a packed bundle.</summary>
internal readonly record struct PackedFile(string Path, long Start, int StoredLength, int Length, uint Checksum)
{
    public bool IsCompressed => StoredLength != Length;
}
