using System.Security.Cryptography;

namespace Game.Platform.Assets;

/// <summary>
/// A packed file of content that is published after the program. It can refer to its own assets and to those that come with the program.
/// </summary>
/// <param name="Name">The name of the file on the server.</param>
/// <param name="HashString">The first half of its SHA-256 in lower-case hexadecimal digits. Also the name of the local file.</param>
/// <param name="Groups">The asset groups in it. The bundle is downloaded when one of them is needed; a bundle without groups is always
/// downloaded.</param>
public sealed record AssetBundleInfo(string Name, string HashString, long Size, IReadOnlyList<string> Groups)
{
    private const int HashBytes = 16;

    /// <summary>Whether all fields are present, which a list from a server does not guarantee, and the hash is safe as a file name.</summary>
    internal bool IsProper => Size > 0 && Name != null && Groups != null && HashString is { Length: 2 * HashBytes } && HashString.All(char.IsAsciiHexDigitLower);

    /// <summary>Bundles with the same content are equal, whichever list contains them.</summary>
    public bool Equals(AssetBundleInfo? other) => other?.HashString == HashString;

    public override int GetHashCode() => HashString.GetHashCode(StringComparison.Ordinal);

    public static AssetBundleInfo Describe(string file, IReadOnlyList<string> groups) =>
        new(Path.GetFileName(file), HashOf(file), new FileInfo(file).Length, groups);

    /// <summary>Whether the file is complete and unchanged. Reads the whole file. Thread-safe.</summary>
    public bool IsWhole(string file) => new FileInfo(file) is { Exists: true } found && found.Length == Size && HashOf(file) == HashString;

    private static string HashOf(string file)
    {
        using var stream = File.OpenRead(file);
        return Convert.ToHexStringLower(SHA256.HashData(stream).AsSpan(0, HashBytes));
    }
}
