/*
 * Builds two fixed lookup tables from the enum, one the inverse of the other, and answers
 * conversions from them. Find is silent on unknown keys, while the other two methods log an error.
 */
using System.Collections.Frozen;
using Game.Match.Skills;

namespace Game.Match.Animals;

/// <summary>Converts between the playable animals and their keys in servers and content.</summary>
public static class CharacterExtension
{
    /// <summary>
    /// Keys are the lower-case member names, except that Fox has "cat". Each key must be unique, or
    /// the inverse table below cannot be built.
    /// </summary>
    private static readonly FrozenDictionary<CharacterEnum, string> Keys = Enum.GetValues<CharacterEnum>()
        .Where(static character => character != CharacterEnum.None)
        .ToFrozenDictionary(static character => character, static character => character == CharacterEnum.Fox ? "cat" : character.ToString().ToLowerInvariant());

    /// <summary>
    /// Reads Keys, so it must be initialised after it. Matching is case-sensitive: "cat" is found,
    /// "Cat" is not.
    /// </summary>
    private static readonly FrozenDictionary<string, CharacterEnum> Characters =
        Keys.ToFrozenDictionary(static pair => pair.Value, static pair => pair.Key, StringComparer.Ordinal);

    /// <summary>
    /// None has no key, so it logs an error and returns null.
    /// </summary>
    public static string? ToCharacterId(this CharacterEnum character)
    {
        if (Keys.TryGetValue(character, out var key))
            return key;

        Log.Error($"There's no character id for {character}");
        return null;
    }

    /// <summary>
    /// A null key is logged as well; use Find where a missing animal is normal.
    /// </summary>
    public static CharacterEnum CharIdToCharacterEnum(string? key)
    {
        var character = Find(key);
        if (character == CharacterEnum.None)
            Log.Error($"There's no character enum for {key}");

        return character;
    }

    /// <summary>Returns the animal for a key; None for an unknown key.</summary>
    public static CharacterEnum Find(string? key) => key == null ? CharacterEnum.None : Characters.GetValueOrDefault(key);
}
