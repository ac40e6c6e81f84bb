/*
 * Checks that a MaintenanceNotice turns the key sent by the server into a heading and a message in
 * the language set before it is built, and that the key "carnival" yields a general maintenance
 * text.
 */
using Game.Screens.Startup;

namespace Game.Screens.Tests.Startup;

public sealed class NoticeTests : ScreenTest
{
    /// <summary>A server may name a text that this version does not have.</summary>
    [Theory]
    [InlineData("pre-opening", "通知", "欢迎来到Yarvo，游戏将在7月24日上午10点正式开服，敬请期待！")]
    [InlineData("closure", "通知", "测试已经结束，感谢您的参与！")]
    [InlineData("carnival", "停服维护", "小动物们正在收拾小岛，你的东西一样都不会少。")]
    public void A_server_that_lets_nobody_in_can_say_why(string key, string heading, string message)
    {
        Speak("zh-CN");
        var notice = new MaintenanceNotice(new Dictionary<string, string> { ["maintenanceMessageKey"] = key });
        Assert.Equal((heading, message), (notice.Heading, notice.Message));
    }
}
