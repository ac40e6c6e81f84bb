using Game.Account.Configuration;
using Game.Platform.Reporting;
using Game.Platform.Web;
using Google.Protobuf;
using Protos;

namespace Game.Metagame.Connection;

/// <summary>Keeps the last game configuration and its hash beside each other.</summary>
/// <remarks>The hash is there only while the text that it stands for is. Any thread may read and write.</remarks>
internal sealed class MetagameConfigFiles
{
    private readonly string _hashFile = Path.Combine(Runtime.Current.Options.CacheFolder, "configgameinfo-hash");
    private readonly string _dataFile = Path.Combine(Runtime.Current.Options.CacheFolder, "configgameinfo-data");

    /// <summary>Empty when nothing is kept.</summary>
    public string Hash => Read(_hashFile) ?? "";

    /// <summary>Reads what is kept; none when it is missing or damaged.</summary>
    public ConfigGameInfo? Read() => Read(_dataFile) is { } text && ConfigText.HashOf(text) == Hash ? Parse(text) : null;

    /// <summary>Reads a configuration, and keeps it if that works. None when it is no configuration.</summary>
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
            // It will be downloaded again.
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
