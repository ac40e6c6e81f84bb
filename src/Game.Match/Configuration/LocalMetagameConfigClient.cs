using Game.Account.Configuration;
using Game.Match.Animals;
using Game.Platform.Web;
using Google.Protobuf;
using Protos;

namespace Game.Match.Configuration;

/// <summary>Gives out the configuration that comes with the program, for play without a metagame server.</summary>
public sealed partial class LocalMetagameConfigClient : IMetagameConfigClient
{
    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Reads the configuration anew.</summary>
    public static ConfigGameInfo GetLocalGameConfig()
    {
        string[] characters = [.. Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.Select(static character => $"{character.Key}-account")];
        string[] names = ["mock-config", "weapon-upgrades", "items-account", .. characters];
        return ConfigFile.Get(names.Select(ReadText), () => Compose(characters));
    }

    /// <remarks>Who plays without a server has no seasons.</remarks>
    public Task<ConfigGameInfo> GetMetagameConfig(string hash)
    {
        var config = GetLocalGameConfig();
        config.ConfigSeason = null;
        return Task.FromResult(config);
    }

    public string GetHash() => "";

    private static ConfigGameInfo Compose(string[] characters)
    {
        var config = Read<ConfigGameInfo>("mock-config");
        config.MergeFrom(Read<ConfigGameInfo>("items-account"));
        foreach (var character in characters)
            config.MergeFrom(Read<ConfigGameInfo>(character));

        // Whoever holds a weapon upgrades it in the same way.
        var weapons = Read<ConfigCharUpgradeWeapons>("weapon-upgrades").ConfigCharUpgradeWeapon.ToDictionary(static weapon => weapon.WeaponId);
        foreach (var weapon in config.ConfigCharUpgrade.CharWeapons.Values.SelectMany(static character => character.ConfigCharUpgradeWeapon))
            weapon.Attributes.Add(weapons[weapon.WeaponId].Attributes);

        foreach (var item in config.ConfigItems.Items)
            item.CharAllowlist.Add(config.ConfigChars.Select(static character => character.Id));

        return config;
    }

    private static T Read<T>(string name) where T : IMessage<T>, new() => JsonParserUtils.NewParser().Parse<T>(ReadText(name));

    private static string ReadText(string name) => Assets.LoadText(name) ?? throw new InvalidOperationException($"The content has no {name}.");
}
