using Game.Account.Events;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Screens.Home;
using Game.Screens.Navigation;

namespace Game.Screens.Events;

/// <summary>Shows the results of events that end while the player is in the menus, as soon as the home screen is open and uncovered.</summary>
[InMenus]
internal sealed partial class EventResultsQueue : IDisposable
{
    /// <summary>
    /// Allowance for a local clock that is ahead of the server's: the server only knows the final positions after its own clock has passed the end.
    /// </summary>
    private const double SecondsAhead = 2;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameLiveOpsEventsClient Client { get; }
    [Dependency] private partial Menus Menus { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly CancellationTokenSource _end = new();
    private readonly HashSet<string> _ended = [];

    public EventResultsQueue() => Caches.LiveOpsEventsCache.AddCacheObserverCallback(Look);

    public void Dispose()
    {
        _end.Cancel();
        Caches.LiveOpsEventsCache.RemoveObserverCallback(Look);
    }

    private void Look(MetagameLiveOpsEventsCache events)
    {
        if (events.CacheUpdateReason != MetagameLiveOpsEventsCache.UpdateReason.FinishedEvent || !EventRules.IsOpen(Caches.Account))
            return;

        var isIdle = _ended.Count == 0;
        _ended.UnionWith(events.EventsThatJustEnded.Select(static evt => evt.Id));
        if (isIdle && _ended.Count > 0)
            Tell().Forget();
    }

    private async Task Tell()
    {
        if (await GameTask.Delay(SecondsAhead, Clock.Unscaled, _end.Token).OrCanceled())
            return;

        // The final position comes from the server.
        await Task.WhenAny(Client.GetEvents());
        if (await GameTask.Until(() => Menus.Root?.GetTopMostViewController() is MainMenuController { IsUncovered: true } && HomeNotice.IsPlayerFree, _end.Token).OrCanceled())
            return;

        var results = EndedEvents.Find(evt => _ended.Contains(evt.Id));
        _ended.Clear();
        if (results.AreNews)
            Screens.Open<LiveOpsEventResultsPopupViewController>(results).Forget();
    }
}
