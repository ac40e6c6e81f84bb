using Protos;

namespace Game.Account.Characters;

/// <summary>The game's characters, with the leagues and treats that unlock them. Times are in Unix seconds.</summary>
public sealed class MetagameCharacterConfig
{
    private IReadOnlyList<ConfigCharacter> _chars = [];

    /// <summary>On the client, true if the player gets characters in the leagues of the new trophy road. Servers ask each account instead.</summary>
    public bool IsNewTrophyRoad { get; set; }

    public IReadOnlyList<ConfigCharacter> Chars => _chars;

    /// <param name="now">Leaves out characters that are disabled at this time. Match servers pass null and keep all.</param>
    public void UpdateConfig(IEnumerable<ConfigCharacter> characters, long? now = null) =>
        _chars = [.. characters.Where(character => now is not { } time || IsCharConfigEnabled(character, time))];

    /// <inheritdoc cref="CharacterRules.Find"/>
    public ConfigCharacter? GetConfigForId(string charId)
    {
        for (var i = 0; i < _chars.Count; i++)
        {
            if (_chars[i].Id == charId)
                return _chars[i];
        }

        return null;
    }

    public int GetCharLeague(string charId) => GetCharLeague(charId, IsNewTrophyRoad);

    public int GetCharLeague(string charId, bool isNewTrophyRoad) => GetConfigForId(charId) is { } character ? LeagueOf(character, isNewTrophyRoad) : 0;

    /// <summary>True while the character is available only in its season or in offers.</summary>
    public bool IsCharEarlyAccess(string charId, long now) =>
        GetConfigForId(charId) is { } character && ((ulong)now < character.SeasonOnly || (ulong)now < character.OffersOnly);

    public MetagameRarityType GetCharRarity(string charId) => (MetagameRarityType)(GetConfigForId(charId)?.Rarity ?? 0);

    public int GetAmountOfTreatsToUnlock(string charId) => (int)(GetConfigForId(charId)?.UnlockAmount ?? 0);

    public IEnumerable<ConfigCharacter> GetCharsForLeague(int league) => _chars.Where(character => LeagueOf(character) == league);

    /// <summary>The characters of all leagues up to this one, sorted by league.</summary>
    public List<ConfigCharacter> GetCharsForMaxLeague(int maxLeague) =>
        [.. _chars.Where(character => LeagueOf(character) is >= 1 and var league && league <= maxLeague).OrderBy(LeagueOf)];

    public bool CharExists(string charKey, long now) => GetConfigForId(charKey) is { } character && IsCharConfigEnabled(character, now);

    public bool CharAndSkinExists(string charKey, uint skin, long now) =>
        CharExists(charKey, now) && GetConfigForId(charKey)!.Skins.FirstOrDefault(candidate => candidate.Id == skin) is { } found && IsSkinConfigEnabled(found, now);

    public static bool IsCharConfigEnabled(ConfigCharacter character, long now) => character.IsDisabled < (ulong)now;

    public static bool IsSkinConfigEnabled(ConfigSkin skin, long now) => skin.IsDisabled < (ulong)now;

    private int LeagueOf(ConfigCharacter character) => LeagueOf(character, IsNewTrophyRoad);

    private static int LeagueOf(ConfigCharacter character, bool isNewTrophyRoad) => (int)(isNewTrophyRoad ? character.LeagueB : character.LeagueA);
}
