/*
 * Applies a WeaponPropertyBonus to small handmade weapons and checks how it calculates, rounds and
 * limits. Weapon stores the same speed of 10 as a short, a byte and a float, so a test can see
 * that only the value of the bonus's own type changes. Weapons of other categories and missing
 * properties must stay as they are.
 */
using Game.Match.Items;
using Game.Match.Skills;
using Game.Testing;

namespace Game.Match.Tests.Items;

public sealed class WeaponPropertyBonusTests : RuntimeTest
{
    /// <summary>
    /// Without isAdd the attribute is a share of the value: 10 with 0.2 gives 12, or 8 when
    /// reducing. Whole numbers are rounded in the direction of the change: 9.9 becomes 9 and 10.2
    /// becomes 11. Results stay within the type, so 100,000 ends at 32767 for a short, and 10 minus
    /// 11 at 0 for a byte.
    /// </summary>
    [Theory]
    [InlineData(BonusType.Float, false, false, 0.2f, 12f)]
    [InlineData(BonusType.Float, false, true, 0.2f, 8f)]
    [InlineData(BonusType.Short, false, true, 0.01f, 9f)]
    [InlineData(BonusType.Short, false, false, 9999f, 32767f)]
    [InlineData(BonusType.Byte, false, false, 0.02f, 11f)]
    [InlineData(BonusType.Byte, false, false, 0.3f, 13f)]
    [InlineData(BonusType.Byte, true, false, 190f, 200f)]
    [InlineData(BonusType.Byte, true, true, 11f, 0f)]
    public void It_changes_the_value_of_its_type(BonusType type, bool isAdd, bool isReduce, float attribute, float expected)
    {
        var bow = Weapon(SkillCategory.Bow);
        var bonus = new WeaponPropertyBonus { SkillsCategory = [SkillCategory.Bow], NetworkDataType = NetworkDataType.Speed, BonusTypeEnum = type, IsAdd = isAdd, IsReduce = isReduce };
        bonus.Apply(bow, attribute);
        // The order short, byte, float has to match the numbers of BonusType, because the type
        // serves as the index below.
        float[] values = [bow.SkillData.Get<short>(NetworkDataType.Speed), bow.SkillData.Get<byte>(NetworkDataType.Speed), bow.SkillData.Get<float>(NetworkDataType.Speed)];
        Assert.Equal(expected, values[(int)type]);
        // The two values of the other types must still be 10. Were a row to expect 10 itself, all
        // three would match, and the -1 takes that one off again.
        Assert.Equal(2, values.Count(static value => value == 10) + (expected == 10 ? -1 : 0));

        var gun = Weapon(SkillCategory.Gun);
        bonus.Apply(gun, attribute);
        Assert.Equal(10, gun.SkillData.Get<float>(NetworkDataType.Speed));
        // The bow has no range, and the bonus must not create one.
        bonus.NetworkDataType = NetworkDataType.Range;
        bonus.Apply(bow, attribute);
        Assert.False(bow.SkillData.Has<float>(NetworkDataType.Range));
    }

    private static SkillProfile Weapon(SkillCategory category)
    {
        // The casts matter: the type is part of what a value is stored under, so they keep the
        // three speeds apart.
        var data = new NetworkData();
        data.Set((byte)category, NetworkDataType.Category);
        data.Set((short)10, NetworkDataType.Speed);
        data.Set((byte)10, NetworkDataType.Speed);
        data.Set(10f, NetworkDataType.Speed);
        return new SkillProfile(data);
    }
}
