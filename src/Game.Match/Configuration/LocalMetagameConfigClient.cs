using Game.Account.Configuration;
using Game.Account.Stickers;
using Game.Match.Animals;
using Google.Protobuf;
using Protos;

namespace Game.Match.Configuration;

/// <summary>Provides the configuration that ships with the game, for play without a metagame server.</summary>
public sealed partial class LocalMetagameConfigClient : IMetagameConfigClient
{
    private const string Animals = "CharactersConfigData";
    private const string Weapons = "weapon-upgrades";
    private const int WeaponsPerAnimal = 3;

    /// <summary>
    /// Files that together form the configuration, apart from those of the animals. Each lies beside the content that it describes.
    /// </summary>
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

    /// <summary>An unknown name in a file is reported, and the rest of the file is still used.</summary>
    /// <remarks>Created on use, because building the descriptors of all messages takes time.</remarks>
    private static EditedFormat Format => new(ConfigGameInfo.Descriptor) { SkipsUnknownNames = true };

    private static EditedFormat WeaponFormat => new(ConfigCharUpgradeWeapons.Descriptor) { SkipsUnknownNames = true };

    /// <exception cref="EditedJsonException">The list of animals or one of its entries is broken. The message says where.</exception>
    private static List<CharacterObject> Characters
    {
        get
        {
            var animals = Assets.Load<CharactersConfigObject>(Animals)?.CharactersData
                ?? throw new EditedJsonException(string.Join(Environment.NewLine, Assets.Mistakes.Select(static mistake => $"{mistake}").Prepend($"The list of all animals, {Animals}, is missing or broken.")));
            var twins = animals.GroupBy(static animal => animal.Key).FirstOrDefault(static same => same.Count() > 1);
            return twins == null ? animals : throw new EditedJsonException($"{Assets.Main.Blame(Animals, twins.Last().Name, $"Two animals have the key \"{twins.Key}\": {string.Join(" and ", twins.Select(static animal => animal.Name))}.")}");
        }
    }

    /// <summary>Returns a new configuration.</summary>
    /// <param name="mistakes">Receives the mistakes that could be ignored.</param>
    /// <exception cref="EditedJsonException">A file of the configuration is unusable.</exception>
    public static ConfigGameInfo GetLocalGameConfig(List<string>? mistakes = null)
    {
        var characters = Characters;
        string[] names = [.. Pieces, Weapons, .. characters.Select(AccountOf)];
        var skins = string.Join(' ', characters.Select(static character => character.Skins.Length));
        mistakes ??= [];
        return ConfigFile.Get("game-config", ConfigGameInfo.Parser, names.Select(ReadText).Append(skins), () => Compose(characters, mistakes), () => mistakes.Count == 0);
    }

    /// <summary>Returns the content of each file on its own, by file name.</summary>
    public static IEnumerable<KeyValuePair<string, ConfigGameInfo>> ReadPieces() =>
        Pieces.Concat(Characters.Select(AccountOf)).Select(static name => KeyValuePair.Create(name, ReadPiece(name, [])));

    /// <summary>Reads a message from a content file.</summary>
    /// <inheritdoc cref="EditedJson.Read"/>
    public static IMessage Read(string name, EditedFormat format, List<string>? mistakes = null) => EditedJson.Read(PathOf(name), ReadText(name), format, mistakes);

    /// <summary>
    /// Reads a message from a content file that every start needs. The result is cached on disk; a mistake in the file is an error.
    /// </summary>
    public static T Read<T>(string name, MessageParser<T> parser)
        where T : IMessage<T>, new()
    {
        var text = ReadText(name);
        return ConfigFile.Get($"game-{name}", parser, [text], () => (T)EditedJson.Read(PathOf(name), text, new EditedFormat(new T().Descriptor)), static () => true);
    }

    /// <summary>Returns the mistakes in a content file.</summary>
    public static IReadOnlyList<string> FindMistakes(string name, EditedFormat format) =>
        Assets.LoadText(name) is { } text ? new EditedJson(PathOf(name), text, format).Mistakes : [Missing(name)];

    /// <summary>Returns the mistakes in all files of the configuration.</summary>
    /// <param name="checks">See <see cref="EditedFormat.Checks"/>.</param>
    public static IEnumerable<string> FindMistakes(IReadOnlyList<EditedCheck> checks)
    {
        var format = Format with { Checks = checks };
        return Pieces.Concat(Characters.Select(AccountOf)).SelectMany(name => FindMistakes(name, format)).Concat(FindMistakes(Weapons, WeaponFormat with { Checks = checks }));
    }

    /// <summary>Returns the references in the animals' files to animals or weapons that do not exist, and files without a weapon.</summary>
    public static IEnumerable<string> FindStrangers()
    {
        var weapons = ReadWeapons([]);
        foreach (var animal in Characters)
        {
            var file = AccountOf(animal);
            var piece = ReadPiece(file, []);
            var upgrades = piece.ConfigCharUpgrade?.CharWeapons ?? [];
            foreach (var id in piece.ConfigChars.Select(static found => found.Id).Concat(upgrades.Keys).Where(id => id != animal.Key))
                yield return $"{Assets.Main.Blame(file, id, $"\"{id}\" is not this animal, whose key is \"{animal.Key}\".")}";

            foreach (var id in upgrades.Values.SelectMany(static one => one.ConfigCharUpgradeWeapon).Select(static weapon => weapon.WeaponId).Where(id => !weapons.ContainsKey(id)))
                yield return $"{Assets.Main.Blame(file, id, $"There is no weapon \"{id}\"{ContentProblem.Hint(id, weapons.Keys)}")}";

            if (upgrades.GetValueOrDefault(animal.Key)?.ConfigCharUpgradeWeapon.Count != WeaponsPerAnimal)
                yield return $"{Assets.Main.Blame(file, "weaponId", $"\"{animal.Key}\" needs {WeaponsPerAnimal} weapons here.")}";
        }
    }

    /// <remarks>Without a server there are no seasons.</remarks>
    public Task<ConfigGameInfo> GetMetagameConfig(string hash)
    {
        var config = GetLocalGameConfig();
        config.ConfigSeason = null;
        return Task.FromResult(config);
    }

    public string GetHash() => "";

    private static string AccountOf(CharacterObject character) => $"{character.Key}-account";

    private static ConfigGameInfo Compose(IReadOnlyCollection<CharacterObject> characters, List<string> mistakes)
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
        foreach (var chest in config.ConfigChest.Groups.Values.SelectMany(static group => group.Types_.Values))
            CompleteChances(chest.NewCharChance, characters.Count);

        // A weapon has the same upgrades for all animals.
        var weapons = ReadWeapons(mistakes);
        foreach (var weapon in config.ConfigCharUpgrade.CharWeapons.Values.SelectMany(static character => character.ConfigCharUpgradeWeapon))
            weapon.Attributes.Add(weapons.GetValueOrDefault(weapon.WeaponId)?.Attributes ?? []);

        foreach (var item in config.ConfigItems.Items)
            item.CharAllowlist.Add(config.ConfigChars.Select(static character => character.Id));

        return config;
    }

    /// <summary>Adds the steps of the older group's trophy road to the newer group's, which has all of them besides its own.</summary>
    private static void CompleteNewerRoad(ConfigTrophyRoad config)
    {
        if (!config.Roads.TryGetValue("group_a", out var older) || !config.Roads.TryGetValue("group_b", out var extended))
            throw new EditedJsonException($"{Assets.Main.Blame("trophy-road", "roads", "The roads are called \"group_a\" and \"group_b\".")}");

        var newer = extended.Steps;
        newer.Add(older.Steps);
        ConfigTrophyRoadStep[] sorted = [.. newer.OrderBy(static step => step.Trophies)];
        newer.Clear();
        newer.Add(sorted);
    }

    /// <summary>Repeats the last chance for players who own more animals than the list covers.</summary>
    private static void CompleteChances(IList<float> chances, int animals)
    {
        while (chances.Count > 0 && chances.Count < animals)
            chances.Add(chances[^1]);
    }

    /// <summary>Lets players win every skin. The upgrade tree gives the first one.</summary>
    private static void AddSkins(CharacterObject character, ConfigGameInfo config)
    {
        config.ConfigChars[^1].Skins.Add(character.Skins.Select(static skin => new ConfigSkin { Id = skin.Id, Name = skin.Name, Tier = skin.Legendary ? 1u : 0, IsEnabledOnMetagameCycle = skin.Id > 0 }));
        if (character.Skins.Length > 1)
            config.ConfigCharUpgrade.SkinRewardIds.Add(character.Key, (int)character.Skins[1].Id);
    }

    private static void AddStickers(string charKey, ConfigSticker config) =>
        config.Stickers.Add(Enum.GetValues<StickerType>().Select(type =>
            new Sticker { Key = MetagameStickerConfig.GenerateCharacterStickerKey(charKey, skinId: 0, (int)type), Type = type, Category = StickerCategory.Character }));

    private static Dictionary<string, ConfigCharUpgradeWeapon> ReadWeapons(List<string> mistakes)
    {
        var weapons = new Dictionary<string, ConfigCharUpgradeWeapon>();
        foreach (var weapon in ((ConfigCharUpgradeWeapons)Read(Weapons, WeaponFormat, mistakes)).ConfigCharUpgradeWeapon)
        {
            if (!weapons.TryAdd(weapon.WeaponId, weapon))
                throw new EditedJsonException($"{Assets.Main.Blame(Weapons, weapon.WeaponId, $"Two weapons have the id \"{weapon.WeaponId}\".")}");
        }

        return weapons;
    }

    private static ConfigGameInfo ReadPiece(string name, List<string> mistakes)
    {
        var piece = (ConfigGameInfo)Read(name, Format, mistakes);
        return piece.CalculateSize() > 0 ? piece : throw new EditedJsonException($"{PathOf(name)}(1): this file contains nothing, and nothing else has its numbers.");
    }

    private static string PathOf(string name) => Assets.Main.FindPath(name, ".json") ?? name;

    private static string ReadText(string name) => Assets.LoadText(name) ?? throw new EditedJsonException(Missing(name));

    private static string Missing(string name)
    {
        // The file of an animal lies in the animal's folder.
        var animal = Characters.Find(character => AccountOf(character) == name);
        var folder = animal.Exists() ? Path.GetDirectoryName(Assets.Main.FindPath(animal.Name)) + "/" : "";
        return $"{folder}{name}.json: there is no such file, and nothing else has its numbers.";
    }
}
