using Game.Metagame;
using Game.Platform.Reporting;

namespace Game.Screens.Ads;

/// <summary>Tells analytics where players could watch ads of the road, and what came of it.</summary>
internal sealed partial class AdsReports
{
    private const string Placement = "YarvoTV";

    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameCacheCollection Caches { get; }

    /// <summary>The player sees that there are ads.</summary>
    /// <param name="location">The screen on which he is.</param>
    public void Offer(string location)
    {
        Analytics.StartInteraction();
        Analytics.Send(new Offered(location, Analytics.InteractionId));
        ReportOpportunity();
    }

    /// <summary>He has come to where he can watch them.</summary>
    public void ReportOpportunity() => Analytics.Send(new Opportunity("rewardedVideo", Placement));

    public void Attempt() => Analytics.Send(new Attempted(Analytics.InteractionId));
    public void Watch() => Analytics.Send(new Watched(Analytics.InteractionId, Caches.AdsCache.AmountOfWatchedAds + 1));
    public void CloseEarly() => Analytics.Send(new ClosedEarly(Analytics.InteractionId));
    public void Fail() => Analytics.Send(new Failed(Analytics.InteractionId));
    public void End() => Analytics.StopInteraction();

    [AnalyticsEvent("YarvoTVPopUp_Show")]
    private sealed record Offered(string Location, string InteractionId);

    [AnalyticsEvent("ads:view-opportunity")]
    private sealed record Opportunity(string Type, string Placement);

    [AnalyticsEvent("AttemptedToShowAds")]
    private sealed record Attempted(string InteractionId);

    [AnalyticsEvent("PlayerWatchedAd")]
    private sealed record Watched(string InteractionId, int TimesWatchedToday);

    [AnalyticsEvent("UserDidNotWatchUntilTheEnd")]
    private sealed record ClosedEarly(string InteractionId);

    [AnalyticsEvent("FailedToShowAd")]
    private sealed record Failed(string InteractionId);
}
