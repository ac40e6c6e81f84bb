/*
 * Checks the numbers on character cards against fixed examples.
 */
using Game.Match.Characters;

namespace Game.Tests.Match.Characters;

public sealed class CharacterCardTests
{
    /// <summary>
    /// Levels compound: 100 * 1.15 * 1.15 = 132.25, shown as 132.
    /// </summary>
    [Theory]
    [InlineData(100, 1, 115)]
    [InlineData(100, 2, 132)] // 132.25
    [InlineData(10, 0, 10)]
    public void Damage_grows_with_each_level(int damage, int level, int shown) =>
        Assert.Equal(shown, CharacterObject.ConvertValue(damage, 0.15f, level));

    /// <summary>
    /// The 15 levels between the rows add about 547.7, or 36.5 each.
    /// </summary>
    [Theory]
    [InlineData(0, 266.00194f)]
    [InlineData(15, 813.7059f)]
    public void Bars_grow_evenly(int level, float length) => Assert.Equal(length, CharacterObject.LinearDamage(level, 100), 0.001f);
}
