/*
 * Checks the random choice of a skill by category weight and rarity, with exclusions, and the
 * component that repeats such draws and counts them. The first two tests call SkillGameDrop
 * directly with the shared weights and skills made by Skill. The last one loads a complete sample
 * from XML and reads its counters. Since the draws are random, the counts are compared with wide
 * ranges.
 */
using Game.Match.Animals;
using Game.Match.Drops;
using Game.Match.Skills;
using Game.Testing;

namespace Game.Match.Tests.Drops;

public sealed class SkillDropTests : RuntimeTest
{
    /// <summary>
    /// With -5 counting as 1, the weights are 1 to 3, so a bow comes up in a quarter of the draws.
    /// </summary>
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

        // A quarter of 4000 is 1000, give or take 150.
        Assert.InRange(drawn.Count(static skill => skill.Category == SkillCategory.Bow), 850, 1150);
        // Uncommon makes up about half of the draws, not the quarter that four equal rarities
        // would give.
        Assert.InRange(drawn.Count(static skill => skill.Rarity == SkillRarity.Uncommon), 1800, 2200);
        Assert.DoesNotContain(drawn, static skill => skill.SubCategory == SkillSubCategory.Guard);
    }

    [Fact]
    public void Exclusions_can_leave_nothing()
    {
        SkillObject[] skills = [Skill(SkillCategory.Bow)];
        Assert.Null(_drop.GetRandomSkill(Weights, skills, [SkillCategory.Bow, SkillCategory.Gun]));
        // The bow's category is allowed here, but with its four rarities excluded there is still
        // nothing to draw. Leaving out one exclusion, as below, makes the result certain.
        Assert.Null(_drop.GetRandomSkill(Weights, skills, [SkillCategory.Gun], [SkillRarity.Uncommon, SkillRarity.Rare, SkillRarity.Epic, SkillRarity.Legendary]));
        Assert.Equal(SkillRarity.Rare, _drop.GetRandomSkill(Weights, skills, [SkillCategory.Gun], [SkillRarity.Uncommon, SkillRarity.Epic, SkillRarity.Legendary])!.Rarity);
    }

    [Fact]
    public void A_sample_counts_every_draw()
    {
        var folder = Directory.CreateTempSubdirectory("drops").FullName;
        File.WriteAllText(Path.Combine(folder, "Drops.set.xml"), """
            <Assets>
              <SkillObject name="Bow" category="Bow" rarity="Uncommon, Rare, Epic, Legendary"/>
              <SkillsConfigObject name="Skills" skillObjects="@Bow"/>
              <SkillsInitialDropsConfig name="Weights" skills="@Skills">
                <defaultSkills><item category="Bow" percentCategory="1"/><item category="Gun" percentCategory="1"/></defaultSkills>
              </SkillsInitialDropsConfig>
              <Template name="Sample">
                <SkillGameDrop id="drop"/>
                <SkillDropTest drop="#drop" numIterations="200" defaultSkills="@Weights"/>
              </Template>
            </Assets>
            """);
        // The loader must know the component types of this assembly before it reads a template
        // that names them.
        ContentTypes.Include(typeof(SkillDropTest).Assembly);
        var sample = Runtime.Current.Get<AssetDatabase>().Open(folder).Load<SceneObject>("Sample")!.Instantiate().GetComponent<SkillDropTest>()!;
        Directory.Delete(folder, recursive: true);

        // Bow and gun weigh the same, but only a bow exists, so about 100 of the 200 draws find a
        // weapon.
        Assert.InRange(sample.NumWeapons, 60, 140);
        Assert.Equal(sample.NumWeapons, sample.Categories[SkillCategory.Bow]);
        // A draw without a result is counted under None: 95 weapons leave 105 there, and the sum
        // stays at 200.
        Assert.Equal(200 - sample.NumWeapons, sample.Rarities[SkillRarity.None]);
        Assert.Equal(200, sample.Rarities.Values.Sum());
    }

    private static SkillObject Skill(SkillCategory category, SkillSubCategory subCategory = SkillSubCategory.None) =>
        new() { Category = category, SubCategory = subCategory, Rarity = [SkillRarity.Uncommon, SkillRarity.Rare, SkillRarity.Epic, SkillRarity.Legendary] };
}
