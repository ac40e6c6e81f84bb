/*
 * Translates the tag words in announcement texts into the pictures that AnnouncementItemFactory
 * inserts.
 */
namespace Game.Screens.Hud;

/// <summary>The pictures that an announcement can ask for.</summary>
public enum AnnouncementTag
{
    None,
    Star,
    Character,
    TopPredator,
    Weapon,
    NotAllowed,
}

public static class AnnouncementTagExtension
{
    /// <summary>
    /// Matching is exact and case-sensitive, so "Star" gives None, which the factory passes over
    /// while searching a tag's parts.
    /// </summary>
    public static AnnouncementTag GetTagFromString(string tag) => tag switch
    {
        "star" => AnnouncementTag.Star,
        "character" => AnnouncementTag.Character,
        "top_predator" => AnnouncementTag.TopPredator,
        "weapon" => AnnouncementTag.Weapon,
        "not_allowed" => AnnouncementTag.NotAllowed,
        _ => AnnouncementTag.None,
    };
}
