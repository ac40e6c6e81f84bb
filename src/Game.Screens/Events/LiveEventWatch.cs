using Game.Metagame;
using Game.Metagame.Events;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Navigation;

namespace Game.Screens.Events;

/// <summary>Fetches the next live events when one has ended, and notes what the player can fetch.</summary>
[InMenus]
internal sealed partial class LiveEventWatch : IDisposable
{
    private const int Attempts = 3;
    private const float ShortestWait = 5, LongestWait = 10;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameLiveOpsEventsClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private readonly CancellationTokenSource _end = new();

    public LiveEventWatch() => Caches.LiveOpsEventsCache.AddCacheObserverCallback(Look);

    public void Dispose()
    {
        _end.Cancel();
        Caches.LiveOpsEventsCache.RemoveObserverCallback(Look);
    }

    private void Look(MetagameLiveOpsEventsCache events)
    {
        if (events.CacheUpdateReason is MetagameLiveOpsEventsCache.UpdateReason.FinishedEvent or MetagameLiveOpsEventsCache.UpdateReason.ExpiredCurrency && AreOpen)
            Fetch().Forget();

        var available = events.CountAvailableRewards();
        if (events.HasUnlockedMoreRewards())
            Analytics.Send(new MilestoneUnlocked(available - PlayerPreferences.AvailableLiveEventsRewards, available));

        PlayerPreferences.AvailableLiveEventsRewards = available;
    }

    private bool AreOpen =>
        Caches.Account.Config.LiveOpsEventsConfig is var config && Caches.PlayerCache.MaxLeague >= config.MinPlayerLeague && Caches.UnlockedFeaturesCache.IsFeatureEnabled(config.FeatureUnlocked);

    /// <summary>The server may take a moment to begin the next ones.</summary>
    private async Task Fetch()
    {
        for (var attempt = 1; ; attempt++)
        {
            await Client.GetEvents();
            if (attempt == Attempts || Caches.LiveOpsEventsCache.ActiveEvents().Count >= Caches.Account.Config.LiveOpsEventsConfig.NumEventsToShow)
                return;

            if (await GameTask.Delay(double.Lerp(ShortestWait, LongestWait, Runtime.Current.Random.NextDouble()), cancellation: _end.Token).OrCanceled())
                return;
        }
    }

    /// <summary>The player can fetch more than before.</summary>
    [AnalyticsEvent("LiveEventUnlockedNewMilestone")]
    private sealed record MilestoneUnlocked([property: AnalyticsKey("LiveEventNewRewards")] int New, [property: AnalyticsKey("liveEventAvailableRewards")] int Available);
}
