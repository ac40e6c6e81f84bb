using Game.Account.Configuration;
using Game.Account.Stickers;
using Game.Match.Animals;
using Google.Protobuf;
using Protos;

namespace Game.Match.Configuration;

/// <summary>Gives out the configuration that comes with the program, for play without a metagame server.</summary>
public sealed partial class LocalMetagameConfigClient : IMetagameConfigClient
{
    private const string Weapons = "weapon-upgrades";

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

    /// <summary>A name that nobody knows is told, and everything beside it holds.</summary>
    /// <remarks>Only who needs it pays for the description of every message.</remarks>
    private static EditedFormat Format => new(ConfigGameInfo.Descriptor) { SkipsUnknownNames = true };

    private static EditedFormat WeaponFormat => new(ConfigCharUpgradeWeapons.Descriptor) { SkipsUnknownNames = true };

    private static List<CharacterObject> Characters => Assets.Load<CharactersConfigObject>("CharactersConfigData")!.CharactersData;

    /// <summary>Reads the configuration anew.</summary>
    /// <param name="mistakes">Takes in what is wrong and does no harm.</param>
    /// <exception cref="EditedJsonException">A file of it is of no use.</exception>
    public static ConfigGameInfo GetLocalGameConfig(List<string>? mistakes = null)
    {
        var characters = Characters;
        string[] names = [.. Pieces, Weapons, .. characters.Select(AccountOf)];
        var skins = string.Join(' ', characters.Select(static character => character.Skins.Length));
        mistakes ??= [];
        return ConfigFile.Get(names.Select(ReadText).Append(skins), () => Compose(characters, mistakes), () => mistakes.Count == 0);
    }

    /// <summary>What each file says by itself, by the file's name.</summary>
    public static IEnumerable<KeyValuePair<string, ConfigGameInfo>> ReadPieces() =>
        Pieces.Concat(Characters.Select(AccountOf)).Select(static name => KeyValuePair.Create(name, ReadPiece(name, [])));

    /// <summary>Reads the message that a file of the content holds.</summary>
    /// <inheritdoc cref="EditedJson.Read"/>
    public static IMessage Read(string name, EditedFormat format, List<string>? mistakes = null) => EditedJson.Read(PathOf(name), ReadText(name), format, mistakes);

    /// <summary>What is wrong with a file of the content.</summary>
    public static IReadOnlyList<string> FindMistakes(string name, EditedFormat format) => new EditedJson(PathOf(name), ReadText(name), format).Mistakes;

    /// <summary>What is wrong with the files of the configuration.</summary>
    public static IEnumerable<string> FindMistakes() => Pieces.Concat(Characters.Select(AccountOf)).SelectMany(static name => FindMistakes(name, Format)).Concat(FindMistakes(Weapons, WeaponFormat));

    /// <remarks>Who plays without a server has no seasons.</remarks>
    public Task<ConfigGameInfo> GetMetagameConfig(string hash)
    {
        var config = GetLocalGameConfig();
        config.ConfigSeason = null;
        return Task.FromResult(config);
    }

    public string GetHash() => "";

    private static string AccountOf(CharacterObject character) => $"{character.Key}-account";

    private static ConfigGameInfo Compose(IEnumerable<CharacterObject> characters, List<string> mistakes)
    {
        var config = new ConfigGameInfo();
        foreach (var piece in Pieces)
            config.MergeFrom(ReadPiece(piece, mistakes));

        foreach (var character in characters)
        {
            config.MergeFrom(ReadPiece(AccountOf(character), mistakes));
            AddSkins(character, config);
            AddStickers(character.Key, config.ConfigSticker);
        }

        CompleteNewerRoad(config.ConfigTrophyRoad);

        // Whoever holds a weapon upgrades it in the same way.
        var weapons = ((ConfigCharUpgradeWeapons)Read(Weapons, WeaponFormat, mistakes)).ConfigCharUpgradeWeapon.ToDictionary(static weapon => weapon.WeaponId);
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

    private static ConfigGameInfo ReadPiece(string name, List<string> mistakes) => (ConfigGameInfo)Read(name, Format, mistakes);

    private static string PathOf(string name) => Assets.Main.FindPath(name, ".json") ?? name;

    private static string ReadText(string name) => Assets.LoadText(name) ?? throw new InvalidOperationException($"The content has no {name}.");
}
