using System.Text.RegularExpressions;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Skills;
using Game.Match.WorldHud;

namespace Game.Screens.Hud;

/// <summary>Parses announcements: texts with pictures in square brackets, such as "[character=fox] Ann has [weapon=Bow=Unique]".</summary>
public sealed partial class AnnouncementItemFactory(
    CharactersConfigObject characters, GameSkillsConfig skills, ColorsConfigObject colors, Sprite topPredatorMarker, Sprite notAllowedMarker, Sprite starMarker)
{
    // Brackets in names are replaced by these private characters, so that they are not parsed as tags.
    private const char OpeningBracket = '\uE05B';
    private const char ClosingBracket = '\uE05D';

    [GeneratedRegex(@"\[(.*?)\]")]
    private static partial Regex Tags { get; }

    public AnnouncementItem CreateAnnouncementItem(int priority, string message, float duration)
    {
        var chunks = new List<AnnouncementChunk>();
        var start = 0;
        foreach (System.Text.RegularExpressions.Match tag in Tags.Matches(message))
        {
            AddText(chunks, message[start..tag.Index]);
            AddPicture(chunks, tag.Groups[1].Value.Replace("[", ""));
            start = tag.Index + tag.Length;
        }

        AddText(chunks, message[start..]);
        return new AnnouncementItem(priority, duration, chunks);
    }

    /// <summary>A player's name in the colour of the player's side, with the animal's picture in front.</summary>
    /// <param name="isApex">Whether the player has the most kills, and gets a mark.</param>
    public string GetStylizedName(string name, string character, bool isApex, PlayerMatchStatus status) =>
        $"{(isApex ? "[top_predator]" : "")}[character={character}]{GetNameColor(Plain(name), status)}";

    public string GetNameColor(string name, PlayerMatchStatus status) => status switch
    {
        PlayerMatchStatus.Generic => GetColoredString(name, AnnouncementEntityType.Challenger),
        PlayerMatchStatus.Teammate => GetColoredString(name, AnnouncementEntityType.Teammate),
        PlayerMatchStatus.Enemy => GetColoredString(name, AnnouncementEntityType.Enemy),
        PlayerMatchStatus.Yourself => GetColoredString(name, AnnouncementEntityType.You),
        _ => name,
    };

    public string GetColoredString(string text, AnnouncementEntityType type) =>
        colors.GetColorFromAnnouncementType(type) is { } color ? $"<color={color}>{text}</color>" : text;

    /// <summary>Escapes a name, so that it appears as written whatever it contains.</summary>
    /// <remarks>A carriage return after "&lt;" keeps it from being parsed as a tag, and is not drawn.</remarks>
    internal static string Plain(string name) => name.Replace('[', OpeningBracket).Replace(']', ClosingBracket).Replace("<", "<\r");

    private static void AddText(List<AnnouncementChunk> chunks, string text)
    {
        if (text.Length > 0)
            chunks.Add(new TextChunk(text.Replace(OpeningBracket, '[').Replace(ClosingBracket, ']')));
    }

    private void AddPicture(List<AnnouncementChunk> chunks, string tag)
    {
        var parts = tag.Split('=');
        var first = Array.FindIndex(parts, static part => AnnouncementTagExtension.GetTagFromString(part) != AnnouncementTag.None);
        if (first < 0)
        {
            Log.Error("announcements with image should not arrive here without tag");
            return;
        }

        var values = parts[(first + 1)..];
        var chunk = AnnouncementTagExtension.GetTagFromString(parts[first]) switch
        {
            AnnouncementTag.Star => new ImageChunk(starMarker),
            AnnouncementTag.TopPredator => new ImageChunk(topPredatorMarker),
            AnnouncementTag.Character => new ImageChunk(values is [.., var key] ? characters.GetCharIcon(key) : null),
            AnnouncementTag.Weapon => new ImageChunk(FindWeapon(values)),
            _ => new ImageChunk(notAllowedMarker, FindWeapon(values)),
        };
        if (chunk.Picture.Exists())
            chunks.Add(chunk);
    }

    private Sprite? FindWeapon(string[] values)
    {
        string[] given = [.. values.SkipWhile(static value => value.Length == 0)];
        if (given is not [var name, ..] || !Enum.TryParse<SkillCategory>(name, out var category) || !skills.HasCategory(category))
            return null;

        var rarity = given is [_, .., { Length: > 0 } wanted] ? Enum.TryParse<SkillRarity>(wanted, out var known) ? known : SkillRarity.None : SkillRarity.Uncommon;
        return skills.GetFirstSubCategorySkillObject(category).GetFeedSpriteRarity(rarity);
    }
}
