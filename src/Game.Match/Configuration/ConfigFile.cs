using System.Security.Cryptography;
using System.Text;
using Google.Protobuf;
using Protos;

namespace Game.Match.Configuration;

/// <summary>Keeps a configuration on disk that took many texts to make; a damaged, outdated or missing file counts as none.</summary>
/// <remarks>A program that reads this instead of the texts does without the memory and time that describing every message takes.</remarks>
internal static class ConfigFile
{
    private static string Location => Path.Combine(Runtime.Current.Options.CacheFolder, "game-config");

    /// <summary>Gives what was kept for the same texts and the same build, or makes it.</summary>
    /// <param name="isWhole">Whether what was made may be kept.</param>
    public static ConfigGameInfo Get(IEnumerable<string> texts, Func<ConfigGameInfo> make, Func<bool> isWhole)
    {
        var key = KeyOf(texts);
        if (TryRead(key) is { } kept)
            return kept;

        var made = make();
        if (isWhole())
            Write(key, made);

        return made;
    }

    private static byte[] KeyOf(IEnumerable<string> texts)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(ConfigFile).Module.ModuleVersionId.ToByteArray());
        foreach (var text in texts)
            hash.AppendData(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

        return hash.GetHashAndReset();
    }

    private static ConfigGameInfo? TryRead(byte[] key)
    {
        try
        {
            var content = File.Exists(Location) ? File.ReadAllBytes(Location) : [];
            var config = content.AsSpan(Math.Min(content.Length, key.Length * 2));
            return content.AsSpan().StartsWith(key) && content.AsSpan(key.Length).StartsWith(SHA256.HashData(config))
                ? ConfigGameInfo.Parser.ParseFrom(config)
                : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidProtocolBufferException)
        {
            return null;
        }
    }

    private static void Write(byte[] key, ConfigGameInfo config)
    {
        var bytes = config.ToByteArray();
        var unfinished = $"{Location}.{Environment.ProcessId}-{Environment.CurrentManagedThreadId}";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(Location)!);
            File.WriteAllBytes(unfinished, [.. key, .. SHA256.HashData(bytes), .. bytes]);
            AtomicFile.Replace(Location, unfinished);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            UnsavedFiles.Tell("The configuration", Location, exception);
        }
    }
}
