using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Configuration;
using Game.Platform.Geometry;
using Game.Platform.Ui;

namespace Game.Match.Animals;

/// <summary>All animals and creatures of the game with all of their skins.</summary>
/// <remarks>Empty until <see cref="Setup"/> is called. Skins are found by index, so their numbers must have no gaps.</remarks>
[Config("CharactersConfigData")]
public sealed partial class CharactersConfigObject : DataAsset
{
    private readonly Dictionary<string, List<CharacterObject>> _allCharacterObjects = [];
    private readonly Dictionary<string, CharacterObject> _firstObjects = [];
    private List<CharacterObject> _playable = [];
    private AllowedCharConfig[]? _allowed;

    /// <summary>The playable animals in display order.</summary>
    [Field] public List<CharacterObject> CharactersData { get; set; } = [];

    /// <summary>Creatures that players cannot select.</summary>
    [Field] public List<CharacterObject> NpcObjects { get; set; } = [];

    [Field] public BaseCharactersSoundConfig? BaseSounds { get; set; }

    /// <summary>The playable animals that the server allows, or all while the server has not sent a list.</summary>
    public IReadOnlyList<CharacterObject> CharacterObjects
    {
        get
        {
            if (_playable.Count == 0)
                _playable = CharactersData.FindAll(character => IsAllowed(character.Key));

            return _playable;
        }
    }

    /// <summary>Rebuilds the catalogue for the animals and skins that the server allows.</summary>
    public void Setup(AllowedCharConfig[] allowed)
    {
        _allowed = allowed;
        _playable = [];
        _allCharacterObjects.Clear();
        _firstObjects.Clear();
        foreach (var character in CharacterObjects.Concat(NpcObjects))
        {
            _allCharacterObjects.TryAdd(character.Key, []);
            _firstObjects.TryAdd(character.Key, character);
            if (BaseSounds.Exists())
                character.SetCommonSounds(BaseSounds);

            foreach (var skin in character.Skins)
                AddSkin(character, skin);
        }
    }

    public bool IsEnabled(string charId) => CharacterObjects.Any(character => character.Key == charId);

    /// <summary>Returns the animal with the skin at an index; null if there is none.</summary>
    public CharacterObject? GetCharacter(string charId, int index) =>
        _allCharacterObjects.TryGetValue(charId, out var skins) && index >= 0 && index < skins.Count ? skins[index] : null;

    /// <summary>Returns the animal with its skin, or with the first one if that skin does not exist.</summary>
    public CharacterObject? GetCharacter(CharacterId characterId)
    {
        if (characterId.CharKey is not { } key)
            return null;

        var character = GetCharacter(key, (int)Math.Min(characterId.SkinId, int.MaxValue));
        return character.Exists() ? character : GetCharacter(key, 0);
    }

    public bool HasCharacterReady(string charId, uint skinId) => GetCharacter(charId, (int)Math.Min(skinId, int.MaxValue)).Exists();

    /// <summary>Returns the animal with its skin. Logs an error if there is none.</summary>
    public CharacterObject? GetCharacterByKey(string charId, uint skinId)
    {
        var character = GetCharacter(new CharacterId(charId, skinId));
        if (!character.Exists())
            Log.Error($"Missing Character Configuration ({charId}, {skinId})");

        return character;
    }

    public CharacterObject? GetCharacterFromData(CharacterId characterId) => CharactersData.Find(character => character.CharacterId == characterId);

    public Sprite? GetCharIcon(string charId)
    {
        var character = GetCharacter(charId, 0);
        return character.Exists() ? character.CharIcon : null;
    }

    /// <summary>Returns the picture of an animal's face in one of its skins.</summary>
    public Sprite? GetCharIcon(string charId, uint skinId)
    {
        var character = GetCharacter(new CharacterId(charId, skinId));
        if (!character.Exists())
            return null;

        var face = character.CharFace;
        return face.Exists() ? face : character.CharIcon;
    }

    public CharacterObject GetRandomCharacter(RandomSource random) => CharacterObjects[random.Range(0, CharacterObjects.Count)];

    /// <summary>Returns all allowed animals, each with the player's active skin if the server allows it.</summary>
    /// <param name="playerCharacters">The player's animals with their active skins.</param>
    public List<CharacterObject> GetActiveSkinsCharacterObjects(IReadOnlyCollection<CharacterId> playerCharacters) =>
        CharactersData.FindAll(character => IsAllowed(character.Key)).ConvertAll(character => Dress(character, playerCharacters));

    /// <summary>Returns the animals that the player can neither play nor buy early.</summary>
    public List<CharacterObject> GetLockedCharacterObjects(ICharacterOwnership inventory) =>
        GetLockedAndEarlyAccessCharacterObjects(inventory).FindAll(character => !inventory.IsCharEarlyAccess(character.Key));

    public List<CharacterObject> GetLockedAndEarlyAccessCharacterObjects(ICharacterOwnership inventory) =>
        [.. CharacterObjects.Where(character => !inventory.HasCharacter(character.Key))];

    public uint[] GetAllowedSkins(string charId) => (_allowed ?? []).First(entry => entry.CharId == charId).SkinIds;

    /// <summary>Adds a skin that was published later, or replaces the one with its number.</summary>
    public void InjectRemoteSkin(CharacterEnum character, RemoteSkinObject remoteSkin)
    {
        var key = character.ToCharacterId() ?? "";
        var original = _firstObjects[key];
        var skin = remoteSkin.SkinObject;
        original.RemoteSkins[skin.Id] = skin;

        var skins = _allCharacterObjects[key];
        if (skins.FindIndex(dressed => dressed.SkinId == skin.Id) is >= 0 and var present)
            skins.RemoveAt(present);

        AddSkin(original, skin);
        _allCharacterObjects[key] = skins = [.. skins.OrderBy(static dressed => dressed.SkinId)];
        foreach (var dressed in skins)
        {
            dressed.Skins = original.Skins;
            dressed.RemoteSkins = original.RemoteSkins;
        }
    }

    protected override void OnLoad()
    {
        foreach (var unknown in CharactersData.Where(static character => CharacterExtension.Find(character.Key) == CharacterEnum.None))
            Log.Error($"content/animals/CharactersConfigData.xml: \"{unknown.Key}\" has no number in src/Game.Match/Animals/CharacterEnum.cs.");
    }

    private bool IsAllowed(string key) => _allowed == null || Array.Exists(_allowed, entry => entry.CharId == key);

    private bool IsAllowed(CharacterId character) =>
        _allowed == null || Array.Exists(_allowed, entry => entry.CharId == character.CharKey && entry.SkinIds.Contains(character.SkinId));

    private CharacterObject Dress(CharacterObject character, IReadOnlyCollection<CharacterId> playerCharacters)
    {
        var chosen = playerCharacters.FirstOrDefault(owned => owned.CharKey == character.Key);
        if (chosen == null || !IsAllowed(chosen))
            return character;

        var dressed = GetCharacter(chosen);
        return dressed.Exists() ? dressed : character;
    }

    private void AddSkin(CharacterObject character, CharacterObjectSkin skin)
    {
        var dressed = character.Copy();
        dressed.SkinId = skin.Id;
        dressed.Skins = character.Skins;
        if (BaseSounds.Exists())
            dressed.SetCommonSounds(BaseSounds);

        _allCharacterObjects[character.Key].Add(dressed);
    }
}
