using System.Security.Cryptography;
using System.Text;
using Google.Protobuf;

namespace Game.Match.Configuration;

/// <summary>Caches on disk a configuration that is built from many text files. A damaged, outdated or missing cache file is ignored.</summary>
/// <remarks>Reading the cache saves the time and memory for the descriptors of all messages, which reading the texts needs.</remarks>
internal static class ConfigFile
{
    /// <summary>Returns the cached configuration for the same texts and the same build, or builds it.</summary>
    /// <param name="name">The file's name in the cache.</param>
    /// <param name="isWhole">Tells whether the newly built configuration is complete and may be cached.</param>
    public static T Get<T>(string name, MessageParser<T> parser, IEnumerable<string> texts, Func<T> make, Func<bool> isWhole)
        where T : IMessage<T>
    {
        var path = Path.Combine(Runtime.Current.Options.CacheFolder, name);
        var key = KeyOf<T>(texts);
        if (TryRead(path, key, parser) is { } kept)
            return kept;

        var made = make();
        if (isWhole())
            Write(path, key, made);

        return made;
    }

    private static byte[] KeyOf<T>(IEnumerable<string> texts)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(typeof(ConfigFile).Module.ModuleVersionId.ToByteArray());
        hash.AppendData(typeof(T).Module.ModuleVersionId.ToByteArray());
        foreach (var text in texts)
            hash.AppendData(SHA256.HashData(Encoding.UTF8.GetBytes(text)));

        return hash.GetHashAndReset();
    }

    private static T? TryRead<T>(string path, byte[] key, MessageParser<T> parser)
        where T : IMessage<T>
    {
        try
        {
            var content = File.Exists(path) ? File.ReadAllBytes(path) : [];
            var config = content.AsSpan(Math.Min(content.Length, key.Length * 2));
            return content.AsSpan().StartsWith(key) && content.AsSpan(key.Length).StartsWith(SHA256.HashData(config))
                ? parser.ParseFrom(config)
                : default;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or InvalidProtocolBufferException)
        {
            return default;
        }
    }

    private static void Write(string path, byte[] key, IMessage config)
    {
        var bytes = config.ToByteArray();
        var unfinished = $"{path}.{Environment.ProcessId}-{Environment.CurrentManagedThreadId}";
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            File.WriteAllBytes(unfinished, [.. key, .. SHA256.HashData(bytes), .. bytes]);
            AtomicFile.Replace(path, unfinished);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            UnsavedFiles.Tell("The configuration", path, exception);
        }
    }
}
