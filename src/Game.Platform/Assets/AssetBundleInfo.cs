using System.Security.Cryptography;

namespace Game.Platform.Assets;

/// <summary>A packed file of content that is published after the program. It can refer to what is in it, and to what comes with the program.</summary>
/// <param name="Name">Its file where it is published.</param>
/// <param name="HashString">The first half of its SHA-256 in small hexadecimal digits, and its file here.</param>
/// <param name="Groups">The asset groups in it. It is fetched when one of them is wanted; one without groups is always wanted.</param>
public sealed record AssetBundleInfo(string Name, string HashString, long Size, IReadOnlyList<string> Groups)
{
    private const int HashBytes = 16;

    /// <summary>Nothing is missing, as it can be in a list from elsewhere, and the hash can be used as the name of a file.</summary>
    internal bool IsProper => Size > 0 && Name != null && Groups != null && HashString is { Length: 2 * HashBytes } && HashString.All(char.IsAsciiHexDigitLower);

    /// <summary>What has the same content is the same bundle, whichever list tells of it.</summary>
    public bool Equals(AssetBundleInfo? other) => other?.HashString == HashString;

    public override int GetHashCode() => HashString.GetHashCode(StringComparison.Ordinal);

    public static AssetBundleInfo Describe(string file, IReadOnlyList<string> groups) =>
        new(Path.GetFileName(file), HashOf(file), new FileInfo(file).Length, groups);

    /// <summary>Reads the whole file; any thread may ask.</summary>
    public bool IsWhole(string file) => new FileInfo(file) is { Exists: true } found && found.Length == Size && HashOf(file) == HashString;

    private static string HashOf(string file)
    {
        using var stream = File.OpenRead(file);
        return Convert.ToHexStringLower(SHA256.HashData(stream).AsSpan(0, HashBytes));
    }
}
