/*
 * Checks how prices and rewards in gold and gems grow with the league.
 */
using Game.Account.Leagues;

namespace Game.Account.Tests.Leagues;

public sealed class EconomyEarthquakeTests
{
    /// <summary>
    /// League 1 changes nothing. In league 2 a tenth is added: 1050 becomes 1155, which goes up to
    /// 1200.
    /// </summary>
    [Theory]
    [InlineData(1000, 1, 1, 1000)]
    [InlineData(1000, 2, 1, 1100)]
    [InlineData(1050, 2, 1, 1200)]
    [InlineData(1000, 3, 0.5f, 700)]
    public void Gold_grows_to_full_hundreds(int gold, int league, float multiplier, int expected) =>
        Assert.Equal(expected, EconomyEarthquake.CalculateEQAdjustedSoftCurrency(gold, league, multiplier));

    /// <summary>
    /// All rows use league 2, so rounding alone turns 12 into 20.
    /// </summary>
    [Theory]
    [InlineData(10, true, 10)]
    [InlineData(12, true, 20)]
    [InlineData(12, false, 12)]
    public void Gems_grow_to_full_tens(int gems, bool useRounding, int expected) => Assert.Equal(expected, EconomyEarthquake.CalculateEQAdjustedHardCurrency(gems, 2, useRounding));
}
