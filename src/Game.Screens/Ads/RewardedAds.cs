/*
 * Reports the course of a rewarded ad to analytics and runs the ad itself. Offer starts an
 * interaction and reports what the player was shown; Watch then sends the attempt, awaits the ad
 * and reports how it ended, under one interaction id. Offer belongs before Watch, because Watch
 * starts no interaction of its own and takes the id that it finds. Granting the reward is left to
 * the caller, who learns from the returned value whether the ad counts.
 */
using Game.Metagame;
using Game.Metagame.Ads;
using Game.Platform.Ads;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Ads;

/// <summary>Lets players watch ads for something, tells them when that does not count, and reports it all.</summary>
public sealed partial class RewardedAds
{
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameAdsClient Client { get; }
    [Dependency] private partial AdsSystem Ads { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>Reports that the player has seen what an ad would bring him.</summary>
    /// <param name="location">The screen on which he is.</param>
    public void Offer(AdPlacement placement, string location)
    {
        // The interaction starts before its id is read; in the other order, the events would carry
        // the id from before this offer.
        Analytics.StartInteraction();
        var interaction = Analytics.InteractionId;
        switch (placement)
        {
            case AdPlacement.YarvoTV:
                Analytics.Send(new RoadOffered(location, interaction));
                break;
            case AdPlacement.SpeedUpCrate:
                Analytics.Send(new SpeedUpOffered(location, interaction));
                break;
            case AdPlacement.MultiplyRewards:
                Analytics.Send(new MultiplyingOffered(location, interaction));
                break;
            case AdPlacement.LuckySpin:
                Analytics.Send(new SpinOffered(location, interaction));
                break;
        }

        // Goes out for each placement, even one that the switch does not name, and carries no
        // interaction id.
        Analytics.Send(new Opportunity("rewardedVideo", placement));
    }

    /// <returns>Whether the player has watched an ad to its end.</returns>
    public async Task<bool> Watch(AdPlacement placement)
    {
        Client.StartWatchingAd();
        // Kept in a local because the ad is awaited: if another interaction starts meanwhile, the
        // outcome is still reported under the id of the attempt.
        var interaction = Analytics.InteractionId;
        Analytics.Send(new Attempted(interaction));
        switch (await Ads.WatchAd(placement))
        {
            case AdOutcome.Watched:
                // An ad for a crate returns true without this event. For other placements, the ad
                // just seen is added to the cached number: with 2 in the cache, 3 is sent.
                if (placement != AdPlacement.SpeedUpCrate)
                    Analytics.Send(new Watched(interaction, Caches.AdsCache.AmountOfWatchedAds + 1));

                return true;
            case AdOutcome.ClosedEarly:
                Analytics.Send(new ClosedEarly(interaction));
                Wireframe.ShowMessage("did_not_watch_ad_until_the_end_error", ToastMessageType.Error);
                return false;
            // Takes each outcome other than the two above, so a value added to AdOutcome would
            // count as a failure until it gets its own case.
            default:
                Analytics.Send(new Failed(interaction));
                Wireframe.ShowMessage("no_ad_cached_error", ToastMessageType.Error);
                return false;
        }
    }

    [AnalyticsEvent("YarvoTVPopUp_Show")]
    private sealed record RoadOffered(string Location, string InteractionId);

    [AnalyticsEvent("SpeedUpCrate_Show")]
    private sealed record SpeedUpOffered(string Location, string InteractionId);

    [AnalyticsEvent("MultiplyRewards_Show")]
    private sealed record MultiplyingOffered(string Location, string InteractionId);

    [AnalyticsEvent("LuckySpin_Show")]
    private sealed record SpinOffered(string Location, string InteractionId);

    [AnalyticsEvent("ads:view-opportunity")]
    private sealed record Opportunity(string Type, AdPlacement Placement);

    [AnalyticsEvent("AttemptedToShowAds")]
    private sealed record Attempted(string InteractionId);

    [AnalyticsEvent("PlayerWatchedAd")]
    private sealed record Watched(string InteractionId, int TimesWatchedToday);

    [AnalyticsEvent("UserDidNotWatchUntilTheEnd")]
    private sealed record ClosedEarly(string InteractionId);

    [AnalyticsEvent("FailedToShowAd")]
    private sealed record Failed(string InteractionId);
}
