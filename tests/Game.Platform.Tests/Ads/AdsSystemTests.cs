/*
 * Tests AdsSystem with the test class itself in the place of the ad provider. The constructor
 * registers it as IAdsWrapper before it asks for AdsSystem, and its Show hands out the task of
 * _shown, so each test decides when and how an ad ends.
 */
using Game.Platform.Ads;
using Game.Platform.Preferences;
using Game.Platform.RemoteSettings;

namespace Game.Platform.Tests.Ads;

[Trait("Starts", "servers")]
public sealed class AdsSystemTests : RuntimeTest, IAdsWrapper
{
    /// <summary>
    /// One test object has one outcome: each call of Show gets this same task.
    /// </summary>
    private readonly TaskCompletionSource<AdOutcome> _shown = new();
    private readonly AdsSystem _ads;

    public AdsSystemTests()
    {
        Runtime.Set<IAdsWrapper>(this);
        _ads = Runtime.Get<AdsSystem>();
    }

    [Fact]
    public async Task The_game_waits_while_an_ad_is_watched()
    {
        var session = Runtime.Get<PlayerPreferencesVolatile>();
        var watching = _ads.WatchAd(AdPlacement.LuckySpin);
        Assert.True(_ads.IsWatchingAd && session.PreventBackgroundDisconnect);
        // The first ad is still open here, so the second request has to fail at once. If it
        // reached Show, this await would never end.
        Assert.Equal(AdOutcome.Failed, await _ads.WatchAd(AdPlacement.YarvoTV));

        _shown.SetResult(AdOutcome.ClosedEarly);
        Assert.Equal(AdOutcome.ClosedEarly, await watching);
        Assert.False(_ads.IsWatchingAd || session.PreventBackgroundDisconnect);
        Assert.True(_ads.IsReady(AdPlacement.YarvoTV));
    }

    [Fact]
    public async Task An_ad_that_breaks_is_one_that_was_not_shown()
    {
        // The exception is set beforehand, so Show returns a task that has already failed. WatchAd
        // has to turn it into an outcome instead of throwing.
        _shown.SetException(new InvalidOperationException("No picture."));
        Assert.Equal(AdOutcome.Failed, await _ads.WatchAd(AdPlacement.LuckySpin));
        Assert.False(_ads.IsWatchingAd);
    }

    /// <summary>
    /// Empty settings allow the lucky spin but not the summary screen. A list of placements
    /// replaces that choice, and Enabled set to false turns off both.
    /// </summary>
    [Theory]
    [InlineData("{}", true, false)]
    [InlineData("""{"AdsConfig": {"AllowedPlacements": ["SummaryScreen"]}}""", false, true)]
    [InlineData("""{"AdsConfig": {"Enabled": false}}""", false, false)]
    public void The_remote_settings_say_where_there_are_ads(string document, bool luckySpin, bool summary)
    {
        using var server = new LocalServer { Answers = { ["/config"] = document } };
        Runtime.Set(new RemoteConfigData { Access = { ProductionUrl = server.Address } });
        var isThere = false;
        RemoteConfig.DownloadFinished += () => isThere = true;
        RemoteConfig.Initialize();
        // Frames have to run while we wait, for the download to be able to report its end.
        SpinWait.SpinUntil(() => { Frames(1); return isThere; }, TimeSpan.FromSeconds(30));
        Assert.Equal((luckySpin, summary), (_ads.IsReady(AdPlacement.LuckySpin), _ads.IsReady(AdPlacement.SummaryScreen)));
    }

    /// <summary>
    /// The provider is ready for everything, so a false from AdsSystem comes from the settings.
    /// </summary>
    bool IAdsWrapper.IsReady(AdPlacement placement) => true;

    Task<AdOutcome> IAdsWrapper.Show(AdPlacement placement) => _shown.Task;
}
