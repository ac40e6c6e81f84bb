using Game.Platform.Texts;

namespace Game.Platform.Tests.Texts;

public sealed class TimeTextsTests : RuntimeTest
{
    private const int Hour = 3600;
    private const int Day = 24 * Hour;

    public TimeTextsTests() => TextsIn("en");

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

    [Fact]
    public void Units_may_be_smaller_than_numbers() => Assert.Equal("1<size=20>m</size> 5<size=20>s</size>", TimeTexts.PrettierStringFromSeconds(65, 20));

    [Theory]
    [InlineData(90060, "1d 1h 1m 0s", "1天 1小时 1分 0秒")]
    [InlineData(90059, "1d 1h 59s", "1天 1小时 59秒")]
    [InlineData(3600, "1h 0s", "1小时 0秒")]
    [InlineData((367 * Day) + 5, "2d 5s", "2天 5秒")]
    [InlineData(0, "0s", "0秒")]
    public void A_countdown_of_a_page_leaves_out_what_is_zero(int seconds, string english, string chinese)
    {
        Assert.Equal(english, Platform.Popups.Timer.FormatTimer(seconds));
        TextsIn("zh-CN");
        Assert.Equal(chinese, Platform.Popups.Timer.FormatTimer(seconds));
    }
}
