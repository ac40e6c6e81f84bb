/*
 * Checks how a number of seconds is written in short, in English and Chinese. The constructor
 * selects English for all tests, and a test that needs another language calls TextsIn again before
 * it formats.
 */
using Game.Platform.Texts;

namespace Game.Platform.Tests.Texts;

public sealed class TimeTextsTests : RuntimeTest
{
    private const int Hour = 3600;
    private const int Day = 24 * Hour;

    public TimeTextsTests() => TextsIn("en");

    /// <summary>
    /// Smaller units are cut off, not rounded: 7199 s is "1h 59m". The short form stays with hours
    /// beyond one day, so 3 days and 5 hours are 3 * 24 + 5 = "77h", while 4 days give "4d".
    /// </summary>
    [Theory]
    [InlineData(59, "59s", "59s")]
    [InlineData(61, "1m 1s", "1m")]
    [InlineData(3660, "1h 1m", "1h")]
    [InlineData(7199, "1h 59m", "1h")]
    [InlineData(Day, "1d", "24h")]
    [InlineData(3 * Day + 5 * Hour, "3d 5h", "77h")]
    [InlineData(4 * Day + 59, "4d", "4d")]
    public void Times_show_their_largest_units(long seconds, string two, string one) =>
        Assert.Equal((two, one), (TimeTexts.PrettyStringFromSeconds(seconds), TimeTexts.SimplePrettyStringFromSeconds(seconds)));

    [Theory]
    [InlineData("en", "1<size=20>h</size> 5<size=20>m</size>")]
    [InlineData("zh-CN", "1<size=20>小时</size> 5<size=20>分</size>")]
    public void Units_may_be_smaller_than_numbers(string language, string expected)
    {
        TextsIn(language);
        Assert.Equal(expected, TimeTexts.PrettierStringFromSeconds(Hour + 300, 20));
    }

    [Fact]
    public void Minutes_alone_cannot_be_taken_for_points()
    {
        TextsIn("zh-CN");
        // Next to hours the unit is 分, which can also mean points; minutes on their own therefore
        // take the longer 分钟.
        Assert.Equal(("5分钟", "5分钟"), (TimeTexts.PrettyStringFromSeconds(300), TimeTexts.SimplePrettyStringFromSeconds(310)));
    }
}
