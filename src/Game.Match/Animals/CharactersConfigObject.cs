using Engine.Ui;
using Game.Account.Characters;
using Game.Match.Configuration;
using Game.Platform.Geometry;
using Game.Platform.Ui;

namespace Game.Match.Animals;

/// <summary>All characters of the game, each in each of its skins.</summary>
/// <remarks>Empty until <see cref="Setup"/>. A skin is found by its place in the list, so skins are numbered without gaps.</remarks>
[Config("CharactersConfigData")]
public sealed partial class CharactersConfigObject : DataAsset
{
    private readonly Dictionary<string, List<CharacterObject>> _allCharacterObjects = [];
    private readonly Dictionary<string, CharacterObject> _firstObjects = [];
    private List<CharacterObject> _playable = [];
    private AllowedCharConfig[]? _allowed;

    /// <summary>The playable characters, in the order in which screens show them.</summary>
    [Field] public List<CharacterObject> CharactersData { get; set; } = [];

    /// <summary>The creatures that no player plays.</summary>
    [Field] public List<CharacterObject> NpcObjects { get; set; } = [];

    [Field] public BaseCharactersSoundConfig? BaseSounds { get; set; }

    /// <summary>The playable characters that the server allows; all of them as long as it said nothing.</summary>
    public IReadOnlyList<CharacterObject> CharacterObjects
    {
        get
        {
            if (_playable.Count == 0)
                _playable = CharactersData.FindAll(character => IsAllowed(character.Key));

            return _playable;
        }
    }

    /// <summary>Builds the catalogue anew for what the server allows.</summary>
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

    /// <summary>The character in the skin at a place of its list; none when there is no such place.</summary>
    public CharacterObject? GetCharacter(string charId, int index) =>
        _allCharacterObjects.TryGetValue(charId, out var skins) && index >= 0 && index < skins.Count ? skins[index] : null;

    /// <summary>The character in its skin, else in its first one.</summary>
    public CharacterObject? GetCharacter(CharacterId characterId)
    {
        if (characterId.CharKey is not { } key)
            return null;

        var character = GetCharacter(key, (int)Math.Min(characterId.SkinId, int.MaxValue));
        return character.Exists() ? character : GetCharacter(key, 0);
    }

    public bool HasCharacterReady(string charId, uint skinId) => GetCharacter(charId, (int)Math.Min(skinId, int.MaxValue)).Exists();

    /// <summary>The usual way to a character; an unknown one is logged.</summary>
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

    /// <summary>The face of a character in one of its skins.</summary>
    public Sprite? GetCharIcon(string charId, uint skinId)
    {
        var character = GetCharacter(new CharacterId(charId, skinId));
        if (!character.Exists())
            return null;

        var face = character.CharFace;
        return face.Exists() ? face : character.CharIcon;
    }

    public CharacterObject GetRandomCharacter(RandomSource random) => CharacterObjects[random.Range(0, CharacterObjects.Count)];

    /// <summary>Every allowed character, in the skin that the player chose if the server allows that.</summary>
    /// <param name="playerCharacters">The player's characters with their active skins.</param>
    public List<CharacterObject> GetActiveSkinsCharacterObjects(IReadOnlyCollection<CharacterId> playerCharacters) =>
        CharactersData.FindAll(character => IsAllowed(character.Key)).ConvertAll(character => Dress(character, playerCharacters));

    /// <summary>The characters that the player can neither play nor buy early.</summary>
    public List<CharacterObject> GetLockedCharacterObjects(ICharacterOwnership inventory) =>
        GetLockedAndEarlyAccessCharacterObjects(inventory).FindAll(character => !inventory.IsCharEarlyAccess(character.Key));

    public List<CharacterObject> GetLockedAndEarlyAccessCharacterObjects(ICharacterOwnership inventory) =>
        [.. CharacterObjects.Where(character => !inventory.HasCharacter(character.Key))];

    public uint[] GetAllowedSkins(string charId) => (_allowed ?? []).First(entry => entry.CharId == charId).SkinIds;

    /// <summary>Adds a skin that came later, or replaces the one of its number.</summary>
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
