/*
 * Checks how the factory splits an announcement into text and pictures, and that markup in a
 * player's name has no effect. The constructor loads the pictures and the configuration that the
 * factory works with, and Read returns the chunks of one message. Chunks are compared by value
 * with expected ones, so both must come from the same pictures and skills.
 */
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Skills;
using Game.Match.WorldHud;
using Game.Platform.Assets;
using Game.Screens.Hud;
using Game.Testing;

namespace Game.Screens.Tests.Hud;

public sealed class AnnouncementItemFactoryTests : RuntimeTest
{
    private readonly Sprite _leader;
    private readonly Sprite _forbidden;
    private readonly Sprite _star;
    private readonly GameSkillsConfig _skills;
    private readonly AnnouncementItemFactory _factory;

    public AnnouncementItemFactoryTests()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        (_leader, _forbidden, _star) = (Picture("leader"), Picture("not_allowed"), Picture("star"));
        var config = new GameConfig(new ContentAssets());
        // The lion is set up for A_name_is_plain_text, which expects a picture of it.
        config.Find<CharactersConfigObject>()!.Setup([new AllowedCharConfig("lion", [0])]);
        _skills = config.SkillsConfig;
        _factory = new AnnouncementItemFactory(config.Find<CharactersConfigObject>()!, _skills, config.Find<ColorsConfigObject>()!, _leader, _forbidden, _star);
    }

    [Fact]
    public void Brackets_ask_for_pictures()
    {
        var bow = _skills.GetFirstSubCategorySkillObject(SkillCategory.Bow);
        Assert.Equal([new TextChunk("Only 3 left! "), new ImageChunk(_star)], Read("Only 3 left! [star]"));
        Assert.Equal([new ImageChunk(_leader), new ImageChunk(bow.GetFeedSpriteRarity(SkillRarity.Unique)), new TextChunk("!")], Read("[top_predator][weapon=Bow=Unique]!"));
        // A weapon without a rarity gets the picture for Uncommon.
        Assert.Equal([new ImageChunk(bow.GetFeedSpriteRarity(SkillRarity.Uncommon))], Read("[weapon=Bow]"));
        Assert.Equal([new ImageChunk(_forbidden, bow.GetFeedSpriteRarity(SkillRarity.Uncommon))], Read("[not_allowed=Bow]"));
        Assert.Equal([new ImageChunk(_star)], Read("[foo=star]"));
        // Keys that need a value, but have none, leave nothing behind, not even their text.
        Assert.Empty(Read("[weapon][character]"));
        Assert.Empty(Read(""));
    }

    /// <summary>Players choose their own names, which may contain the markup of texts.</summary>
    [Theory]
    [InlineData("[star]")]
    [InlineData("</color><size=900>")]
    [InlineData("a]b[weapon=Bow")]
    public void A_name_is_plain_text(string name)
    {
        // Exactly two chunks may come out, so brackets in the name add no picture. The slice cuts
        // off what surrounds the name: 17 characters before it and 16 after it, of which " is
        // down" takes the last 8. Each "<" in the name is followed by "\r", so "</color>" arrives
        // as "<\r/color>".
        Assert.Collection(
            Read(_factory.GetStylizedName(name, "lion", isApex: false, PlayerMatchStatus.Enemy) + " is down"),
            static chunk => Assert.True(Assert.IsType<ImageChunk>(chunk).Picture.Exists()),
            chunk => Assert.Equal(name.Replace("<", "<\r"), Assert.IsType<TextChunk>(chunk).Text[17..^16]));
    }

    private static Sprite Picture(string name) => Runtime.Current.Get<AssetDatabase>().Load<Sprite>(name)!;

    private IReadOnlyList<AnnouncementChunk> Read(string message) => _factory.CreateAnnouncementItem(1, message, 2).Chunks;
}
