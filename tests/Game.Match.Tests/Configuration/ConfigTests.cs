/*
 * Checks how GameConfig looks up rulesets and skills, using small hand-made data instead of the
 * game's content. Each test puts its objects into the bundle under the asset's name, builds a
 * GameConfig over it and queries that. Where the same instance is expected the tests use
 * Assert.Same, so entries with equal names or kinds can still be told apart.
 */
using System.Globalization;
using Engine.Ui;
using Game.Match.Animals;
using Game.Match.Configuration;
using Game.Match.Rulesets;
using Game.Match.Skills;
using Game.Testing;

namespace Game.Match.Tests.Configuration;

public sealed class ConfigTests : RuntimeTest
{
    private readonly Sprite _bomb = new(null, default, 1);
    private readonly MatchBundle _bundle = new();

    public ConfigTests() => ContentTypes.Include(typeof(GameConfig).Assembly);

    [Fact]
    public void Rulesets_are_found_by_name_and_copied()
    {
        // Both rulesets share a name on purpose. Before any choice the one marked as default is
        // current; a search by name takes the first in the list.
        var solo = new RulesetData { RulesetName = "solo", Seed = 3 };
        var second = new RulesetData { RulesetName = "solo", DefaultRuleset = true };
        _bundle["RulesetsData"] = new RulesetsData { Rulesets = [solo, second] };
        var config = new GameConfig(_bundle);
        Assert.Same(second, config.ActualRuleset);
        config.SetRuleSetByName("solo");
        Assert.Same(solo, config.ActualRuleset);

        var copy = config.GetRulesetCopy("solo")!;
        Assert.Equal(3, copy.Seed);
        // Writing to the copy must leave the listed ruleset at 3, or one match's changes would
        // leak into the next.
        copy.Seed = 4;
        Assert.Equal(3, solo.Seed);
        Assert.Null(config.GetRulesetCopy("duo"));
        // An unknown name clears the current ruleset instead of keeping the previous one.
        config.SetRuleSetByName("duo");
        Assert.Null(config.ActualRuleset);
    }

    /// <summary>A festival includes its first and its last day, and may end in the next year.</summary>
    [Theory]
    [InlineData("2026-12-28", "")]
    [InlineData("2026-12-29", "Fireworks")]
    [InlineData("2027-01-06", "Fireworks")]
    [InlineData("2027-01-07", "")]
    [InlineData("2027-10-25", "Pumpkins")]
    [InlineData("2027-11-03", "Pumpkins")]
    [InlineData("2027-11-04", "")]
    public void On_festivals_a_match_is_played_elsewhere_under_its_name(string day, string sign)
    {
        RulesetData solo = new() { RulesetName = "solo" }, fireworks = new() { RulesetName = "newyear", MainCharacterKey = "Fireworks" }, pumpkins = new() { RulesetName = "halloween", MainCharacterKey = "Pumpkins" };
        _bundle["RulesetsData"] = new RulesetsData
        {
            Rulesets = [solo, fireworks, pumpkins, new RulesetData { RulesetName = "trio" }],
            Festivals = [new Festival { Mode = "solo", Ruleset = fireworks, From = MonthAndDay.Parse("12-29"), To = MonthAndDay.Parse("01-06") }, new Festival { Mode = "solo", Ruleset = pumpkins, From = MonthAndDay.Parse("10-25"), To = MonthAndDay.Parse("11-03") }],
        };
        var (config, date) = (new GameConfig(_bundle), DateTime.Parse(day, CultureInfo.InvariantCulture));
        var played = config.GetRulesetCopy("solo", date)!;
        // The content comes from the festival's ruleset while the name stays that of the mode. On
        // 2027-01-06 "solo" yields the sign "Fireworks", on the next day an empty one, although
        // the range runs from 12-29 to 01-06 and so its start lies after its end within a year.
        Assert.Equal(("solo", sign), (played.RulesetName, played.MainCharacterKey));
        Assert.Equal("", config.GetRulesetCopy("trio", date)!.MainCharacterKey);
        // FindMode leads from a festival's ruleset back to its mode, and from an ordinary ruleset
        // to itself.
        Assert.Equal(("solo", "trio"), (config.Find<RulesetsData>()!.FindMode("newyear"), config.Find<RulesetsData>()!.FindMode("trio")));
    }

    [Fact]
    public void Skills_are_found_by_what_they_are()
    {
        // The first two differ in rarity alone, so a search by category and subcategory matches
        // both and has to settle on one.
        var rifle = Skill(SkillCategory.Gun, SkillSubCategory.GunRifl, SkillRarity.Rare);
        var twin = Skill(SkillCategory.Gun, SkillSubCategory.GunRifl, SkillRarity.Epic);
        var musket = Skill(SkillCategory.Gun, SkillSubCategory.GunMusk, SkillRarity.Epic);
        var guard = Skill(SkillCategory.Bow, SkillSubCategory.Guard, SkillRarity.Epic);
        _bundle["SkillsConfigData"] = new SkillsConfigObject
        {
            SkillObjects = [rifle, twin, musket, guard],
            RarityOpacity = new OrderedDictionary<SkillRarity, short> { [SkillRarity.Rare] = 35 },
            EmptyWeaponSprites = new OrderedDictionary<SkillCategory, Sprite> { [SkillCategory.Bomb] = _bomb },
        };
        var skills = new GameConfig(_bundle).SkillsConfig;

        Assert.Same(rifle, skills.GetSkillObject(SkillCategory.Gun, SkillSubCategory.GunRifl));
        // The musket wins although it stands third in the list, so list order does not decide
        // here. For bows the call throws, even though a skill of that category exists.
        Assert.Same(musket, skills.GetFirstSubCategorySkillObject(SkillCategory.Gun));
        Assert.Throws<KeyNotFoundException>(() => skills.GetSkillObject(SkillCategory.Gun, SkillSubCategory.GunPist));
        Assert.ThrowsAny<Exception>(() => skills.GetFirstSubCategorySkillObject(SkillCategory.Bow));
        Assert.Equal([SkillSubCategory.GunRifl, SkillSubCategory.GunRifl, SkillSubCategory.GunMusk], skills.GetSubcategories(SkillCategory.Gun).Select(static kind => kind.SubCategory));
        // The epic twin shares its pair with the rifle, which is found first and is only Rare, so
        // that pair is missing for Epic. Without a rarity, as above, the pair appears once for
        // each skill.
        Assert.Equal([SkillSubCategory.GunMusk], skills.GetSubcategories(SkillCategory.Gun, SkillRarity.Epic).Select(static kind => kind.SubCategory));
        // Opacity is stored as a whole percentage: 35 becomes 0.35.
        Assert.Equal(0.35f, skills.GetRarityOpacity(SkillRarity.Rare));
        // No such spear is configured, so the sprite stored for bombs must step in.
        Assert.Same(_bomb, skills.GetInfraredIcon(SkillCategory.Spear, SkillSubCategory.Hammer, SkillRarity.Rare));
        Assert.Equal(skills.GetLocalizedSkillName("Gun"), skills.GetLocalizedSkillName("Shotgun"));
    }

    private static SkillObject Skill(SkillCategory category, SkillSubCategory subCategory, SkillRarity rarity) =>
        new() { Category = category, SubCategory = subCategory, Rarity = [rarity] };
}
