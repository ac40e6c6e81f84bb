/*
 * Checks how a SkillObject, which lists values by key and rarity, becomes the profile of one
 * rarity, and how single values, tiers and texts are read from it. Tests that need a skill use the
 * field _skill; xUnit builds a new instance of the class for each test case, so a test may change
 * the skill without touching another. After a change, a profile must be asked for again to see it.
 */
using Game.Match.Abilities;
using Game.Match.Animals;
using Game.Match.Inventory;
using Game.Match.Skills;
using Game.Testing;

namespace Game.Match.Tests.Skills;

public sealed class SkillObjectTests : RuntimeTest
{
    /// <summary>
    /// A rarity takes the value at its own index, or the last one if the list is shorter. Legendary
    /// is third, so its Range is 2, its Cooldown 1500 and its DelayBetweenCharges 9.
    /// </summary>
    private readonly SkillObject _skill = new()
    {
        Category = SkillCategory.MedKit,
        SubCategory = SkillSubCategory.Heal,
        HintCategory = SkillCategory.Consumable,
        Rarity = [SkillRarity.Rare, SkillRarity.Epic, SkillRarity.Legendary],
        MaxCharges = 2,
        AimType = SkillAimType.DynamicRange,
        FloatValues = new() { [NetworkDataType.Range] = [1, 2] },
        ShortValues = new() { [NetworkDataType.Cooldown] = [1500], [NetworkDataType.DelayBetweenCharges] = [7, 8, 9] },
        BoolValues = new() { [NetworkDataType.HasLaser] = [false] },
    };

    [Fact]
    public void A_profile_has_its_bytes_in_a_fixed_order()
    {
        // The spaces only group the bytes for the reader and are removed before the comparison.
        // The digits must be upper case, as Convert.ToHexString writes them.
        var expected = string.Concat(
            "3E",
            "0D 42 00 15 00 40 00 25 00 41 01 05 00 03 00 3D 01 67 00 70 00 45 00 1D 00 65 00",   // booleans
            "06 00 0A 11 01 66 05 01 05 31 02 3B 02",                                         // category, kind, hint, rarity, charges, aim
            "02 33 0900 0E DC05",                                                             // the rarity's own delay keeps its place
            "01 64 FFFFFFFF",
            "01 0A 00000040").Replace(" ", "", StringComparison.Ordinal);

        Assert.Equal(expected, Convert.ToHexString(_skill.GetSkillProfile(SkillRarity.Legendary)!.GetProfileData().Data));
        Assert.Null(_skill.GetSkillProfile(SkillRarity.Common));
    }

    [Fact]
    public void What_a_skill_lacks_is_not_sent()
    {
        var data = _skill.GetSkillProfile(SkillRarity.Rare)!.SkillData;
        Assert.False(data.Has<short>(NetworkDataType.SkillTotalDuration));
        Assert.False(data.Has<List<int>>(NetworkDataType.LockOriginImmunities));

        _skill.DelayBetweenCharges = 100;
        _skill.SkillTotalDuration = 300;
        _skill.LockOriginImmunities = [LockOrigin.FrozenStatus];
        _skill.AbilityGraph = new AbilityGraphItem { Id = 12, IsCancelable = true, HasDynamicCooldown = true };
        var profile = _skill.GetSkillProfile(SkillRarity.Rare)!;
        Assert.Equal(300, profile.SkillData.Get<short>(NetworkDataType.SkillTotalDuration));
        Assert.Equal([LockOrigin.FrozenStatus], profile.LockOriginImmunities);
        Assert.Equal(12, profile.AbilityGraphId);
        Assert.True(profile.SkillData.Get<bool>(NetworkDataType.IsDynamic));
    }

    [Fact]
    public void Who_changes_a_shared_skill_changes_only_his_own()
    {
        // Range is 1 for Rare, so this profile gets 2. If both calls handed out the same data, the
        // second would read 2 as well.
        var mine = _skill.GetSharedProfile(SkillRarity.Rare)!;
        var range = mine.SkillData.Get<float>(NetworkDataType.Range);
        mine.SkillData.Set(range + 1, NetworkDataType.Range);
        Assert.Equal(range, _skill.GetSharedProfile(SkillRarity.Rare)!.SkillData.Get<float>(NetworkDataType.Range));
    }

    /// <summary>
    /// A boolean that is false reads as -1, while a key that the skill lacks, such as Damage, reads
    /// as 0.
    /// </summary>
    [Theory]
    [InlineData(NetworkDataType.Range, SkillRarity.Rare, 1)]
    [InlineData(NetworkDataType.Range, SkillRarity.Legendary, 2)]
    [InlineData(NetworkDataType.Cooldown, SkillRarity.Epic, 1500)]
    [InlineData(NetworkDataType.HasLaser, SkillRarity.Epic, -1)]
    [InlineData(NetworkDataType.Damage, SkillRarity.Epic, 0)]
    public void Screens_read_single_values(NetworkDataType key, SkillRarity rarity, float value) =>
        Assert.Equal(value, _skill.GetNetworkDataValue(key, rarity));

    /// <summary>
    /// The tier is the index of the first threshold that the damage exceeds. 300 does not exceed
    /// 300 but exceeds 200, which gives 1; 100 exceeds none, which gives -1.
    /// </summary>
    [Theory]
    [InlineData(350, 0)]
    [InlineData(300, 1)]
    [InlineData(250, 1)]
    [InlineData(100, -1)]
    public void Damage_has_tiers(int damage, int tier)
    {
        _skill.Tiers = [300, 200, 100];
        Assert.Equal(tier, _skill.GetTierFromDamage(damage));
    }

    [Theory]
    [InlineData(SkillAttributeUnit.Milliseconds, 1500, "1.5")]
    [InlineData(SkillAttributeUnit.Percentage, 12.5f, "12.5")]
    [InlineData(SkillAttributeUnit.Degrees, 3, "3")]
    public void Values_become_text(SkillAttributeUnit unit, float value, string text) =>
        Assert.Equal(text, new SkillAttributeMetadata { Unit = unit }.Value(value));

    [Fact]
    public void Weapons_are_told_from_other_skills()
    {
        // A new weapon category changes this count. WeaponMaxValue and RoundMelee are members of
        // the enum too, but IsWeaponSkill must refuse them.
        SkillCategory[] weapons = [.. Enum.GetValues<SkillCategory>().Where(category => category.IsWeaponSkill())];
        Assert.Equal(17, weapons.Length);
        Assert.DoesNotContain(SkillCategory.WeaponMaxValue, weapons);
        Assert.DoesNotContain(SkillCategory.RoundMelee, weapons);
    }
}
