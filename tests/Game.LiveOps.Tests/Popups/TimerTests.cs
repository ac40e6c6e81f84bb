/*
 * Checks the text of a countdown in two languages, switching the texts before each call.
 */
namespace Game.LiveOps.Tests.Popups;

public sealed class TimerTests : RuntimeTest
{
    private const int Day = 24 * 3600;

    /// <summary>
    /// 90060 seconds are 86400 + 3600 + 60; one second less drops the minutes. Seconds stay even at
    /// zero, and 367 days show as 2, the rest after 365.
    /// </summary>
    [Theory]
    [InlineData(90060, "1d 1h 1m 0s", "1天 1小时 1分 0秒")]
    [InlineData(90059, "1d 1h 59s", "1天 1小时 59秒")]
    [InlineData(3600, "1h 0s", "1小时 0秒")]
    [InlineData((367 * Day) + 5, "2d 5s", "2天 5秒")]
    [InlineData(0, "0s", "0秒")]
    public void A_countdown_of_a_page_leaves_out_what_is_zero(int seconds, string english, string chinese)
    {
        TextsIn("en");
        Assert.Equal(english, LiveOps.Popups.Timer.FormatTimer(seconds));
        TextsIn("zh-CN");
        Assert.Equal(chinese, LiveOps.Popups.Timer.FormatTimer(seconds));
    }
}
