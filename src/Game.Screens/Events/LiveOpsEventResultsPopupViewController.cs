using Engine.Ui;
using Game.Account;
using Game.Account.Events;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Events;

/// <summary>Events that have ended and left unclaimed rewards.</summary>
public sealed partial record EndedEvents(IReadOnlyList<ShownEvent> Events)
{
    [Dependency] private static partial MetagameCacheCollection Caches { get; }

    /// <summary>Whether there is at least one event whose end the player has not been told of.</summary>
    public bool AreNews => Events.Any(static shown => (long)shown.Event.EndsAt > PlayerPreferences.LastSeenEventRewardsRemainderTimestamp);

    public static EndedEvents Find(Func<Event, bool>? isMeant = null) =>
        new([.. Caches.LiveOpsEventsCache.PreviousEventsWithPendingRewards.Where(evt => isMeant?.Invoke(evt) != false).Select(static evt => new ShownEvent(evt.Id))]);
}

/// <summary>Shows the player's results of ended events one after the other, and leads to their rewards.</summary>
[Screen]
public sealed partial class LiveOpsEventResultsPopupViewController : PopupController<LiveOpsEventResultsPopupView, EndedEvents>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial Screens Screens { get; }

    [Bind] public partial int CurrentEventIdx { get; private set; }

    [Bind] public ShownEvent Shown => Model.Events[CurrentEventIdx];
    [Bind] public bool HasPrevious => CurrentEventIdx > 0;
    [Bind] public bool HasNext => CurrentEventIdx < Model.Events.Count - 1;
    [Bind] public string Score => Localize("liveops_score_achieved", Shown.Score);
    [Bind] public IReadOnlyList<Reward> Rewards => ShownEvent.Sort(Shown.Event, Shown.Event.AllPendingRewards());

    protected override void Present()
    {
        base.Present();
        PlayerPreferences.LastSeenEventRewardsRemainderTimestamp = (int)Caches.Clock.Now();
        this.ReportShow();
    }

    protected override void Dismiss()
    {
        this.ReportExit();
        base.Dismiss();
    }

    [Handler] private void Previous() => Turn(-1);
    [Handler] private void Next() => Turn(1);

    /// <summary>Turns the page. Two fingers can press the same arrow at once, before it disappears at the last page.</summary>
    private void Turn(int step) => CurrentEventIdx = Math.Clamp(CurrentEventIdx + step, 0, Model.Events.Count - 1);

    [Handler]
    private void GoToEvents()
    {
        var id = Shown.Id;
        Close();
        Screens.Open<LiveEventsController>(setup: events => events.SelectEvent(id)).Forget();
    }

    [Sample]
    private static void Sample(PlayerAccount account)
    {
        EventSamples.Furnish(account);
        foreach (var evt in Runtime.Current.Get<MetagameCacheCollection>().LiveOpsEventsCache.ActiveEvents())
            EventSamples.End(evt);
    }

    [Sample] private static EndedEvents Sample() => EndedEvents.Find();
}
