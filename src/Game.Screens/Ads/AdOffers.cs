using Game.Account.Routes;
using Game.Metagame.Ads;
using Game.Metagame.Connection;
using Game.Platform.Ads;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Widgets;

namespace Game.Screens.Ads;

/// <summary>Offers players ads, tells them when one did not work, and reports all of it.</summary>
public sealed partial class AdOffers : IDisposable
{
    private bool _isOver;

    [Dependency] private partial AdsSystem Ads { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial MetagameAdsCache Cache { get; }
    [Dependency] private partial MetagameAdsClient Client { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    /// <summary>Reports that the player sees an offer to watch an ad.</summary>
    /// <param name="location">The screen that shows the offer.</param>
    public void Offer(AdPlacement placement, string location)
    {
        Analytics.StartInteraction();
        var interaction = Analytics.InteractionId;
        object? seen = placement switch
        {
            AdPlacement.MultiplyRewards => new MultiplyRewardsShown(location, interaction),
            AdPlacement.SpeedUpCrate => new SpeedUpCrateShown(location, interaction),
            AdPlacement.LuckySpin => new LuckySpinShown(location, interaction),
            AdPlacement.YarvoTV => new RoadShown(location, interaction),
            _ => null,
        };
        if (seen != null)
            Analytics.Send(seen);

        See(placement);
    }

    /// <summary>Reports that the player has opened the lucky wheel.</summary>
    /// <param name="location">The screen that the player came from.</param>
    public void OpenLuckySpin(string location)
    {
        Analytics.StartInteraction();
        Analytics.Send(new LuckySpinOpened(location, Analytics.InteractionId));
        See(AdPlacement.LuckySpin);
    }

    /// <summary>Reports that the player has reached a place where an ad can be watched.</summary>
    private void See(AdPlacement placement) => Analytics.Send(new Opportunity("rewardedVideo", placement));

    /// <summary>Shows an ad without a reward between a match and the menus, if one is loaded.</summary>
    public async Task Pass()
    {
        if (!Ads.IsReady(AdPlacement.SummaryScreen))
            return;

        Analytics.Send(new Opportunity("interstitial", AdPlacement.SummaryScreen));
        await Ads.WatchAd(AdPlacement.SummaryScreen);
    }

    /// <summary>Whether the player has watched an ad whose reward has not arrived yet, perhaps before the game was restarted.</summary>
    /// <param name="placement">The ad road or the lucky wheel: due rewards of other placements are not stored.</param>
    public static bool IsRewardDue(AdPlacement placement) =>
        placement == AdPlacement.LuckySpin ? PlayerPreferences.HasPendingLuckySpinReward : PlayerPreferences.HasPendingAdsReward;

    /// <summary>Shows an ad for a reward, unless the reward of the last ad is still due.</summary>
    /// <inheritdoc cref="IsRewardDue" path="/param"/>
    /// <returns>Whether there is a reward to <see cref="Collect"/>.</returns>
    public async Task<bool> Earn(AdPlacement placement)
    {
        if (IsRewardDue(placement))
            return true;

        if (!await Watch(placement))
            return false;

        SetRewardDue(placement, true);
        return true;
    }

    /// <summary>Asks the server for the reward of a watched ad. The reward stays due if no answer comes.</summary>
    /// <param name="what">Names the ad in the log.</param>
    /// <returns>Null if there is no reward now; the player has been told so.</returns>
    public async Task<T?> Collect<T>(AdPlacement placement, Func<Task<T>> request, string what) where T : struct
    {
        try
        {
            var answer = await request();
            SetRewardDue(placement, false);
            return answer;
        }
        catch (RequestException refusal)
        {
            SetRewardDue(placement, Excuse(refusal, what));
            return null;
        }
    }

    /// <returns>Whether the player has watched the ad to its end and gets the promised reward.</returns>
    public async Task<bool> Watch(AdPlacement placement)
    {
        var interaction = Analytics.InteractionId;
        Client.StartWatchingAd();
        Analytics.Send(new Attempted(interaction));
        var outcome = await Ads.WatchAd(placement);

        // The game was restarted during the ad, and no caller waits for the reward.
        if (_isOver)
            return false;

        switch (outcome)
        {
            case AdOutcome.Watched:
                Analytics.Send(new Watched(interaction, Cache.AmountOfWatchedAds + 1));
                return true;
            case AdOutcome.ClosedEarly:
                Analytics.Send(new LeftEarly(interaction));
                Wireframe.ShowMessage("did_not_watch_ad_until_the_end_error", ToastMessageType.Error);
                return false;
            default:
                Analytics.Send(new Missing(interaction));
                Wireframe.ShowMessage("no_ad_cached_error", ToastMessageType.Error);
                return false;
        }
    }

    public void Dispose() => _isOver = true;

    private static void SetRewardDue(AdPlacement placement, bool isDue)
    {
        if (placement == AdPlacement.LuckySpin)
            PlayerPreferences.HasPendingLuckySpinReward = isDue;
        else
            PlayerPreferences.HasPendingAdsReward = isDue;
    }

    /// <summary>Tells the player that the reward for a watched ad did not arrive.</summary>
    /// <param name="what">Names the ad in the log.</param>
    /// <returns>Whether the reward can still arrive: the request may be retried if no answer came, or the server refuses all players now.</returns>
    private bool Excuse(RequestException refusal, string what)
    {
        Log.Error($"[Ads] Failed to {what} - {refusal.Code}: {refusal.Message}");
        var isLost = refusal.Code is QuenzaCodes.Unknown or QuenzaCodes.Timeout || MetagameClient.EventOf(refusal.Code) != null;
        Wireframe.ShowMessage(isLost ? "error_connection_message" : "error_message", ToastMessageType.Error);
        return isLost;
    }

    [AnalyticsEvent("MultiplyRewards_Show")] private sealed record MultiplyRewardsShown(string Location, string InteractionId);
    [AnalyticsEvent("SpeedUpCrate_Show")] private sealed record SpeedUpCrateShown(string Location, string InteractionId);
    [AnalyticsEvent("LuckySpin_Show")] private sealed record LuckySpinShown(string Location, string InteractionId);
    [AnalyticsEvent("LuckySpinPopUp_Show")] private sealed record LuckySpinOpened(string Location, string InteractionId);
    [AnalyticsEvent("YarvoTVPopUp_Show")] private sealed record RoadShown(string Location, string InteractionId);
    [AnalyticsEvent("ads:view-opportunity")] private sealed record Opportunity(string Type, AdPlacement Placement);
    [AnalyticsEvent("AttemptedToShowAds")] private sealed record Attempted(string InteractionId);
    [AnalyticsEvent("PlayerWatchedAd")] private sealed record Watched(string InteractionId, int TimesWatchedToday);
    [AnalyticsEvent("UserDidNotWatchUntilTheEnd")] private sealed record LeftEarly(string InteractionId);
    [AnalyticsEvent("FailedToShowAd")] private sealed record Missing(string InteractionId);
}
