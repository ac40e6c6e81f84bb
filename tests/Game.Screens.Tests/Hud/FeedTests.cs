using Engine.Ui;
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Skills;
using Game.Platform.Assets;
using Game.Screens.Hud;
using Game.Testing;

namespace Game.Screens.Tests.Hud;

public sealed class FeedTests : RuntimeTest
{
    private readonly AssetDatabase _assets;

    public FeedTests()
    {
        ContentTypes.Include(typeof(GameplayView).Assembly);
        _assets = Runtime.Get<AssetDatabase>();
    }

    [Theory]
    [InlineData("shark", SkillCategory.Special, "shark_bite")]
    [InlineData("tiger", SkillCategory.Special, "claw_marks")]
    [InlineData("lion", SkillCategory.Special, "lion_roar")]
    [InlineData("crab", SkillCategory.Special, "crab_claw")]
    [InlineData("frog", SkillCategory.Passive, "poison_drop")]
    [InlineData("echidna", SkillCategory.Passive, "sign_quill")]
    [InlineData("redzone", SkillCategory.None, "zone_fire")]
    [InlineData("lavariver", SkillCategory.None, "lava")]
    [InlineData("crab", SkillCategory.None, null)]
    public void A_line_shows_what_killed_and_is_left_out_where_there_is_no_picture(string killer, SkillCategory skill, string? picture)
    {
        var config = new GameConfig(new ContentAssets());
        var characters = config.Find<CharactersConfigObject>()!;
        characters.Setup([new AllowedCharConfig("lion", [0]), new AllowedCharConfig("shark", [0]), new AllowedCharConfig("tiger", [0]), new AllowedCharConfig("crab", [0]), new AllowedCharConfig("frog", [0]), new AllowedCharConfig("echidna", [0])]);
        var item = new FeedItemFactory(characters, config.SkillsConfig, _assets.Load<AbilitySystemConfig>()).CreateFeedItem("ann", killer, skill, SkillRarity.None, "bob", "lion", -1);
        Assert.Equal(picture == null ? null : _assets.Load<Sprite>(picture), item.KillerWeapon);
        Assert.Equal(picture == null, item.IsEmpty());
    }

    [Fact]
    public void Every_animal_has_a_line_for_those_who_fall_to_its_special()
    {
        var config = new GameConfig(new ContentAssets());
        var characters = config.Find<CharactersConfigObject>()!;
        characters.Setup([.. characters.CharactersData.Select(static animal => new AllowedCharConfig(animal.Key, [0]))]);
        var factory = new FeedItemFactory(characters, config.SkillsConfig, _assets.Load<AbilitySystemConfig>());
        Assert.All(characters.CharacterObjects, animal =>
            Assert.False(factory.CreateFeedItem("ann", animal.Key, SkillCategory.Special, SkillRarity.None, "bob", "lion", -1).IsEmpty(), animal.Key));
    }

    /// <summary>Twenty players die at once. More than five lines would cover the player's weapons.</summary>
    [Fact]
    public void A_crowded_feed_shows_five_lines_at_a_time_and_leaves_none_out()
    {
        var feed = _assets.Load<SceneObject>("ItemScrollerView")!.Instantiate().GetComponent<ItemScrollerView>()!;
        var face = _assets.Load<Sprite>("kill");
        for (var i = 0; i < 20; i++)
            feed.AddItemToScroll(new FeedItemStruct(face, face, Color.White, face, $"killer {i}", "bob"));

        var seen = new HashSet<string>();
        for (var i = 0; i < 60 * 45; i++)
        {
            Runtime.Frame(1 / 60.0);
            var shown = feed.GetComponentsInChildren<FeedItem>().Where(static line => line.Group.Alpha > 0.99f).Select(static line => line.ItemStruct.KillerName).ToArray();
            Assert.InRange(shown.Length, 0, 5);
            seen.UnionWith(shown);
        }

        Assert.Equal(20, seen.Count);
        Assert.All(feed.GetComponentsInChildren<FeedItem>(), static line => Assert.Equal(0, line.Group.Alpha));
    }
}
