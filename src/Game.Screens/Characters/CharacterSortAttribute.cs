/*
 * Names the orders for a list of animals, and turns an order into the text key of its label or
 * into a sorted sequence. Both methods switch on the enum and leave NameAsc to the default arm, so
 * a new value without an arm of its own is labelled and sorted as A to Z. Apply is lazy: the
 * sorting happens when its result is enumerated.
 */
namespace Game.Screens.Characters;

/// <summary>The order in which players see their animals.</summary>
public enum CharacterSortAttribute
{
    NameAsc,
    NameDesc,
    LevelDesc,
    LevelAsc,
    TrophiesDesc,
    TrophiesAsc,

    /// <summary>Sorts by the first league whose chests contain the animal.</summary>
    LeagueUnlocked,
}

public static class CharacterSortAttributeExtensions
{
    /// <summary>The text key of the order's name.</summary>
    public static string GetKey(this CharacterSortAttribute order) => order switch
    {
        CharacterSortAttribute.NameDesc => "sort_option_name_z_a",
        CharacterSortAttribute.LevelDesc => "sort_option_highest_level",
        CharacterSortAttribute.LevelAsc => "sort_option_lowest_level",
        CharacterSortAttribute.TrophiesDesc => "sort_option_most_trophies",
        CharacterSortAttribute.TrophiesAsc => "sort_option_least_trophies",
        CharacterSortAttribute.LeagueUnlocked => "sort_option_league_unlocked",
        _ => "sort_option_name_a_z",
    };

    /// <summary>Sorts animals. Equal ones are sorted by name.</summary>
    public static IEnumerable<ShownCharacter> Apply(this CharacterSortAttribute order, IEnumerable<ShownCharacter> animals)
    {
        // LINQ's OrderBy is stable, so a second sort over this one keeps equal keys in name order:
        // Owl 2, Cat 2 and Lion 5 come out of LevelDesc as Lion, Cat, Owl.
        var byName = animals.OrderBy(static animal => animal.Reading, StringComparer.OrdinalIgnoreCase);
        return order switch
        {
            CharacterSortAttribute.NameDesc => animals.OrderByDescending(static animal => animal.Reading, StringComparer.OrdinalIgnoreCase),
            CharacterSortAttribute.LevelDesc => byName.OrderByDescending(static animal => animal.Level),
            CharacterSortAttribute.LevelAsc => byName.OrderBy(static animal => animal.Level),
            CharacterSortAttribute.TrophiesDesc => byName.OrderByDescending(static animal => animal.Trophies),
            CharacterSortAttribute.TrophiesAsc => byName.OrderBy(static animal => animal.Trophies),
            CharacterSortAttribute.LeagueUnlocked => byName.OrderBy(static animal => animal.League),
            _ => byName,
        };
    }
}
