/*
 * Checks the outcome of watching an ad that covers an open popup. The constructor starts the ad
 * without awaiting it, because the test has to let time pass or leave first.
 */
using Game.Platform.Ads;
using Game.Screens.Help;

namespace Game.Screens.Tests.Ads;

public sealed class AdTests : ScreenTest
{
    private readonly Task<AdOutcome> _watching;

    public AdTests()
    {
        Open<HowDoesItWorkPopupViewController>();
        _watching = Runtime.Get<AdsSystem>().WatchAd(AdPlacement.YarvoTV);
        Wait(1);
    }

    [Fact]
    public async Task Only_the_end_of_an_ad_counts()
    {
        See("7 s to go");
        // One second has gone by already, so this runs past the remaining seven.
        Wait(8);
        Tap("Thanks!");
        Assert.Equal(AdOutcome.Watched, await _watching);
        // The popup beneath is visible again.
        See("Got it");
    }

    [Fact]
    public async Task Who_leaves_early_is_told_so()
    {
        GoBack();
        Assert.Equal(AdOutcome.ClosedEarly, await _watching);
        Assert.False(Runtime.Get<AdsSystem>().IsWatchingAd);
    }
}
