using Game.Account.Events;
using Game.Account.Routes;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Navigation;

namespace Game.Screens.Events;

/// <summary>
/// Loads live events when the player has just got access to them, or when an event has ended. It also counts the unclaimed rewards.
/// </summary>
[InMenus]
internal sealed partial class LiveEventWatch : IDisposable
{
    private const int Attempts = 3;
    private const float ShortestWait = 5, LongestWait = 10;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameLiveOpsEventsClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private readonly CancellationTokenSource _end = new();
    private readonly Reaction<bool> _access;

    public LiveEventWatch()
    {
        Caches.LiveOpsEventsCache.AddCacheObserverCallback(Look);
        _access = new Reaction<bool>(null, () => Client.CanJoin, canJoin =>
        {
            if (canJoin)
                Fetch(isAnnounced: false).Forget();
        });
    }

    public void Dispose()
    {
        _end.Cancel();
        _access.Dispose();
        Caches.LiveOpsEventsCache.RemoveObserverCallback(Look);
    }

    private void Look(MetagameLiveOpsEventsCache events)
    {
        if (events.CacheUpdateReason is MetagameLiveOpsEventsCache.UpdateReason.FinishedEvent or MetagameLiveOpsEventsCache.UpdateReason.ExpiredCurrency && EventRules.IsOpen(Caches.Account))
            Fetch(isAnnounced: true).Forget();

        var available = events.CountAvailableRewards();
        if (events.HasUnlockedMoreRewards())
            Analytics.Send(new MilestoneUnlocked(available - PlayerPreferences.AvailableLiveEventsRewards, available));

        PlayerPreferences.AvailableLiveEventsRewards = available;
    }

    /// <summary>
    /// Tries several times, because the server may need a moment to start the next events or to process the match that has opened them.
    /// </summary>
    /// <param name="isAnnounced">
    /// Whether the server sends the news by itself, so that the client only asks for what has not arrived. Events end for all players in the same second.
    /// </param>
    private async Task Fetch(bool isAnnounced)
    {
        var isOver = isAnnounced && await Pause();
        for (var attempt = 1; !isOver && attempt <= Attempts && Caches.LiveOpsEventsCache.IsNewsDue; attempt++)
        {
            try
            {
                await Client.GetEvents();
            }
            catch (RequestException) when (attempt < Attempts)
            {
                // The server may be busy, or not know yet that the player has access.
            }

            isOver = await Pause();
        }
    }

    /// <returns>True if the player has left the menus.</returns>
    private Task<bool> Pause() => GameTask.Delay(double.Lerp(ShortestWait, LongestWait, Runtime.Current.Random.NextDouble()), cancellation: _end.Token).OrCanceled();

    /// <summary>Reports that more rewards can be claimed than before.</summary>
    [AnalyticsEvent("LiveEventUnlockedNewMilestone")]
    private sealed record MilestoneUnlocked([property: AnalyticsKey("LiveEventNewRewards")] int New, [property: AnalyticsKey("liveEventAvailableRewards")] int Available);
}
