/*
 * Tests the random choice of skills by weight, subcategory and exclusions. The statistical test
 * draws 4000 times and accepts a range around the expected count, while the others exclude so much
 * that chance has no say in what they check.
 */
using Engine;
using Game.Match.Characters;

namespace Game.Tests.Match.Characters;

public sealed class SkillDropTests : RuntimeTest
{
    private static readonly DropSkill[] Weights =
    [
        new() { Category = SkillCategory.Bow, PercentCategory = -5 }, // counts as 1
        new() { Category = SkillCategory.Gun, PercentCategory = 3 },
    ];

    private readonly SkillGameDrop _drop;

    public SkillDropTests() => _drop = new SceneObject("Drop").AddComponent<SkillGameDrop>();

    [Fact]
    public void Draws_follow_the_weights()
    {
        SkillObject[] skills = [Skill(SkillCategory.Bow), Skill(SkillCategory.Gun), Skill(SkillCategory.Gun, SkillSubCategory.Guard)];
        var drawn = Enumerable.Range(0, 4000).Select(_ => _drop.GetRandomSkill(Weights, skills)!).ToArray();

        // The weights count as 1 and 3, so a bow is expected in 4000 * 1 / 4 = 1000 draws.
        Assert.InRange(drawn.Count(static skill => skill.Category == SkillCategory.Bow), 850, 1150);
        Assert.InRange(drawn.Count(static skill => skill.Rarity == SkillRarity.Uncommon), 1800, 2200);
        // The guard shares the gun's category and weight but must still be left out.
        Assert.DoesNotContain(drawn, static skill => skill.SubCategory == SkillSubCategory.Guard);
    }

    [Fact]
    public void Exclusions_can_leave_nothing()
    {
        SkillObject[] skills = [Skill(SkillCategory.Bow)];
        Assert.Null(_drop.GetRandomSkill(Weights, skills, [SkillCategory.Bow, SkillCategory.Gun]));
        // The bow is still allowed here, but no rarity is left for it.
        Assert.Null(_drop.GetRandomSkill(Weights, skills, [SkillCategory.Gun], [SkillRarity.Uncommon, SkillRarity.Rare, SkillRarity.Epic, SkillRarity.Legendary]));
        // Rare is the one rarity not excluded, so the result is certain.
        Assert.Equal(SkillRarity.Rare, _drop.GetRandomSkill(Weights, skills, [SkillCategory.Gun], [SkillRarity.Uncommon, SkillRarity.Epic, SkillRarity.Legendary])!.Rarity);
    }

    private static SkillObject Skill(SkillCategory category, SkillSubCategory subCategory = SkillSubCategory.None) =>
        new() { Category = category, SubCategory = subCategory, Rarity = [SkillRarity.Uncommon, SkillRarity.Rare, SkillRarity.Epic, SkillRarity.Legendary] };
}
