using Game.Account.Configuration;
using Game.Account.Stickers;
using Game.Match.Animals;
using Game.Platform.Web;
using Google.Protobuf;
using Protos;

namespace Game.Match.Configuration;

/// <summary>Gives out the configuration that comes with the program, for play without a metagame server.</summary>
public sealed partial class LocalMetagameConfigClient : IMetagameConfigClient
{
    /// <summary>The files beside what they are about, but for those of the animals; together they are the configuration.</summary>
    private static readonly string[] Pieces =
    [
        "mock-config",
        "ads-account",
        "battle-pass-account",
        "chests-account",
        "clans-account",
        "events-account",
        "items-account",
        "leagues-account",
        "missions-account",
        "modes-account",
        "piggy-bank",
        "players-account",
        "shop-account",
        "stickers-account",
        "trophy-road",
        "upgrade-tree",
    ];

    [Dependency] private static partial AssetDatabase Assets { get; }

    /// <summary>Reads the configuration anew.</summary>
    public static ConfigGameInfo GetLocalGameConfig()
    {
        var characters = Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData;
        string[] names = [.. Pieces, "weapon-upgrades", .. characters.Select(AccountOf)];
        var skins = string.Join(' ', characters.Select(static character => character.Skins.Length));
        return ConfigFile.Get(names.Select(ReadText).Append(skins), () => Compose(characters));
    }

    /// <summary>What each file says by itself, by the file's name.</summary>
    public static IEnumerable<KeyValuePair<string, ConfigGameInfo>> ReadPieces() =>
        Pieces.Concat(Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData.Select(AccountOf)).Select(static name => KeyValuePair.Create(name, Read<ConfigGameInfo>(name)));

    /// <remarks>Who plays without a server has no seasons.</remarks>
    public Task<ConfigGameInfo> GetMetagameConfig(string hash)
    {
        var config = GetLocalGameConfig();
        config.ConfigSeason = null;
        return Task.FromResult(config);
    }

    public string GetHash() => "";

    private static string AccountOf(CharacterObject character) => $"{character.Key}-account";

    private static ConfigGameInfo Compose(IEnumerable<CharacterObject> characters)
    {
        var config = new ConfigGameInfo();
        foreach (var piece in Pieces)
            config.MergeFrom(Read<ConfigGameInfo>(piece));

        foreach (var character in characters)
        {
            config.MergeFrom(Read<ConfigGameInfo>(AccountOf(character)));
            AddSkins(character, config);
            AddStickers(character.Key, config.ConfigSticker);
        }

        CompleteNewerRoad(config.ConfigTrophyRoad);

        // Whoever holds a weapon upgrades it in the same way.
        var weapons = Read<ConfigCharUpgradeWeapons>("weapon-upgrades").ConfigCharUpgradeWeapon.ToDictionary(static weapon => weapon.WeaponId);
        foreach (var weapon in config.ConfigCharUpgrade.CharWeapons.Values.SelectMany(static character => character.ConfigCharUpgradeWeapon))
            weapon.Attributes.Add(weapons[weapon.WeaponId].Attributes);

        foreach (var item in config.ConfigItems.Items)
            item.CharAllowlist.Add(config.ConfigChars.Select(static character => character.Id));

        return config;
    }

    /// <summary>The trophy road of the newer group has all steps of the older one besides its own.</summary>
    private static void CompleteNewerRoad(ConfigTrophyRoad config)
    {
        var newer = config.Roads["group_b"].Steps;
        newer.Add(config.Roads["group_a"].Steps);
        ConfigTrophyRoadStep[] sorted = [.. newer.OrderBy(static step => step.Trophies)];
        newer.Clear();
        newer.Add(sorted);
    }

    /// <summary>Every skin can be won; the upgrade tree gives the first one, and the others are legendary.</summary>
    private static void AddSkins(CharacterObject character, ConfigGameInfo config)
    {
        config.ConfigChars[^1].Skins.Add(character.Skins.Select(static skin => new ConfigSkin { Id = skin.Id, Name = skin.Name, Tier = skin.Id > 1 ? 1u : 0, IsEnabledOnMetagameCycle = skin.Id > 0 }));
        if (character.Skins.Length > 1)
            config.ConfigCharUpgrade.SkinRewardIds.Add(character.Key, (int)character.Skins[1].Id);
    }

    private static void AddStickers(string charKey, ConfigSticker config) =>
        config.Stickers.Add(Enum.GetValues<StickerType>().Select(type =>
            new Sticker { Key = MetagameStickerConfig.GenerateCharacterStickerKey(charKey, skinId: 0, (int)type), Type = type, Category = StickerCategory.Character }));

    private static T Read<T>(string name) where T : IMessage<T>, new() => JsonParserUtils.NewParser().Parse<T>(ReadText(name));

    private static string ReadText(string name) => Assets.LoadText(name) ?? throw new InvalidOperationException($"The content has no {name}.");
}
