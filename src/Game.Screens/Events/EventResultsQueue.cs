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
    /// <summary>Longest time to wait for the player's final position. The <see cref="LiveEventWatch"/> has given up by then.</summary>
    private const double SecondsToPlace = 40;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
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
        await Task.WhenAny(GameTask.Until(() => !Caches.LiveOpsEventsCache.IsPlaceDue, _end.Token), GameTask.Delay(SecondsToPlace, Clock.Unscaled, _end.Token));
        if (await GameTask.Until(() => Menus.Root?.GetTopMostViewController() is MainMenuController { IsUncovered: true } && HomeNotice.IsPlayerFree, _end.Token).OrCanceled())
            return;

        var results = EndedEvents.Find(evt => _ended.Contains(evt.Id));
        _ended.Clear();
        if (results.AreNews)
            Screens.Open<LiveOpsEventResultsPopupViewController>(results).Forget();
    }
}
