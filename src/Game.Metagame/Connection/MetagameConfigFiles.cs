using Game.Account.Configuration;
using Game.Platform.Reporting;
using Game.Platform.Web;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Connection;

/// <summary>Stores the latest game configuration and its hash in two files.</summary>
/// <remarks>The hash is stored only while the matching text is. Thread-safe.</remarks>
internal sealed class MetagameConfigFiles
{
    private readonly string _hashFile = Path.Combine(Runtime.Current.Options.CacheFolder, "configgameinfo-hash");
    private readonly string _dataFile = Path.Combine(Runtime.Current.Options.CacheFolder, "configgameinfo-data");

    /// <summary>The hash of the stored configuration; empty if there is none.</summary>
    public string Hash => Read(_hashFile) ?? "";

    /// <summary>Reads the stored configuration; null if it is missing or damaged.</summary>
    public ConfigGameInfo? Read() => Read(_dataFile) is { } text && ConfigText.HashOf(text) == Hash ? Parse(text) : null;

    /// <summary>Parses a configuration, and stores it if it is valid; null if it is not.</summary>
    public ConfigGameInfo? Keep(string hash, string text)
    {
        if (Parse(text) is not { } config)
            return null;

        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(_hashFile)!);
            File.Delete(_hashFile);
            File.WriteAllText(_dataFile, text);
            File.WriteAllText(_hashFile, hash);
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            // Without a stored copy, the configuration is downloaded again the next time.
            UnsavedFiles.Tell("The configuration", _dataFile, exception);
        }

        return config;
    }

    private static string? Read(string path)
    {
        try
        {
            return File.Exists(path) ? File.ReadAllText(path) : null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    private static ConfigGameInfo? Parse(string text)
    {
        try
        {
            return JsonParserUtils.NewParser().Parse<ConfigGameInfo>(text);
        }
        catch (Exception exception) when (exception is InvalidProtocolBufferException or InvalidJsonException)
        {
            ObservabilityToolsWrapper.RecordException(exception);
            Log.Exception(exception);
            return null;
        }
    }
}
