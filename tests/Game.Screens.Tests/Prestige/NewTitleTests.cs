using Game.Screens.Prestige;

namespace Game.Screens.Tests.Prestige;

public sealed class NewTitleTests : ScreenTest
{
    [Fact]
    public void A_hasty_tap_does_not_end_the_celebration_of_a_title()
    {
        Open<NewPrestigeTitleAnimationViewController>();
        See("Grand Master IV");
        Tap("screen");
        GoBack();
        On<NewPrestigeTitleAnimationViewController>();

        Wait(3);
        Tap("screen");
        Assert.Null(Top);
    }
}
