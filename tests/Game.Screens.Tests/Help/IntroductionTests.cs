using Game.Screens.Help;
using Game.Screens.Settings;

namespace Game.Screens.Tests.Help;

public sealed class IntroductionTests : ScreenTest
{
    [Fact]
    public async Task Each_page_has_to_be_read_once()
    {
        Open<SettingsViewController>();
        var end = Runtime.Get<Screens>().Open<GenericCarouselPopupViewController>(Runtime.Get<AssetDatabase>().Load<Introduction>("MedkitIntroduction"));
        Wait(1);
        See("Next (2s)");
        Assert.False(CanTap("next"));
        Wait(2.5);
        Tap("Next");
        See("Next (3s)");
        Wait(3);
        Tap("previous");
        Tap("Next");
        Tap("Next");
        Assert.False(CanTap("last"));
        Wait(3);
        Tap("last");
        Assert.True(await end is { IsAccepted: true });
    }
}
