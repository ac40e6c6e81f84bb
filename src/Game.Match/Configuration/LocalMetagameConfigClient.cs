using Game.Account.Configuration;
using Game.Platform.Web;
using Protos;

namespace Game.Match.Configuration;

/// <summary>Gives out the configuration that comes with the program, for play without a metagame server.</summary>
public sealed partial class LocalMetagameConfigClient : IMetagameConfigClient
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    private const string LocalConfig = "mock-config";

    /// <summary>Reads the configuration anew; it has no seasons.</summary>
    public static ConfigGameInfo GetLocalGameConfig()
    {
        var text = Assets.LoadText(LocalConfig) ?? throw new InvalidOperationException($"The content has no {LocalConfig}.");
        var config = JsonParserUtils.NewParser().Parse<ConfigGameInfo>(text);
        config.ConfigSeason = null;
        return config;
    }

    public void GetMetagameConfig(string hash, Action<ConfigGameInfo>? success, Action<string>? failure) => success?.Invoke(GetLocalGameConfig());

    public string GetHash() => "";
}
