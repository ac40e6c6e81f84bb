using Engine.Ui;
using Game.Account;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Platform.Reporting;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Events;

/// <summary>The events with a ranking, one of each type: their rewards, and those that ended events have left.</summary>
[Screen]
public sealed partial class LiveOpsEventsController : TabViewController<LiveOpsEventsView>
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameLiveOpsEventsClient Client { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }

    private readonly EventClaims _claims = new(hasSidebarPreview: true);
    private readonly LiveEventReports _reports = new();
    private readonly Derived<string> _keys;
    private readonly Derived<IReadOnlyList<ShownEvent>> _events;
    private Reaction<ShownEvent?>? _looking;

    public LiveOpsEventsController()
    {
        // Keyed by type and id, so that the objects for the screen survive changes of the events.
        _keys = new(() => string.Join('|', ListKeys()));
        _events = new(() => [.. _keys.Value.Split('|', StringSplitOptions.RemoveEmptyEntries).Select(static key => key.Split('/', 2)).Select(static key => new ShownEvent(id: key[1], type: key[0]))]);
    }

    public override string ScreenName => "liveOpsEvents";
    public override string ScreenId => ScreenName;
    public override string OriginalLocation => "Missions";

    /// <summary>The events. A type of which none is running has an entry, too, unless there are no events at all.</summary>
    [Bind] public IReadOnlyList<ShownEvent> Events => _events.Value;
    [Bind] public bool HasEvents => Events.Count > 0;

    /// <summary>The selected event. When it ends, the next event of its type takes its place.</summary>
    [Bind] public ShownEvent? Current => Events.FirstOrDefault(evt => evt.Type == Type) ?? Events.FirstOrDefault(static evt => !evt.IsBreak);

    [Bind] private partial string Type { get; set; } = "";

    internal void SelectEvent(Event evt) => Type = evt.Type;

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        this.ReportShow();
        _looking = new Reaction<ShownEvent?>(ViewInstance, () => Current, LookAt);
        Caches.LiveOpsEventsCache.RememberEvents();
    }

    protected override void Dismiss()
    {
        _looking?.Dispose();
        base.Dismiss();
    }

    protected override void UpdateView()
    {
    }

    private IEnumerable<string> ListKeys()
    {
        var events = Caches.LiveOpsEventsCache.EventsToShow();
        var breaks = events.Count == 0 ? [] : ViewInstance.Types.Except(events.Select(static evt => evt.Type));
        return events.Select(static evt => (evt.Type, evt.Id)).Concat(breaks.Select(static type => (type, ""))).OrderBy(key => (uint)ViewInstance.Types.IndexOf(key.Item1)).Select(static key => $"{key.Item1}/{key.Item2}");
    }

    /// <summary>Marks an event as seen, and gives the reward for looking at it for the first time.</summary>
    private void LookAt(ShownEvent? shown)
    {
        if (shown is { IsBreak: true })
            return;

        _reports.Select(shown?.Event);
        if (shown != null && Client.SeeEvent(shown.Id) is { } reward)
            Wallet.Earn([reward], from: ViewInstance.Icon);
    }

    [Handler] private void Choose(ShownEvent shown) => Type = shown.Type;
    [Handler] private void Collect() => _claims.ClaimMilestone(Current!.Event).Forget();
    [Handler] private void CollectRest() => _claims.ClaimRest(Current!.Event).Forget();
    [Handler] private void TellOfOrder() => Wireframe.ShowMessage("trophy_road_toast_enabled_reward", ToastMessageType.ForbiddenAction);
    [Handler] private void ShowRules() => Screens.Open<LiveOpsEventRulesPopupViewController>(EventTasksToRead.Of(Current!.Event)).Forget();
    [Handler] private void ShowRanking() => Screens.Open<LiveOpsRankingPopupViewController>(Current!.Event).Forget();
    [Handler] private void ShowPrizes() => Screens.Open<LiveOpsRankingRewardsDetailsPopupViewController>(Current!.Event).Forget();
    [Handler] private void GoToStore() => Screens.Open<ShopViewController>(setup: static shop => shop.ScrollToSection(ShopSectionType.Events)).Forget();

    [Sample] private static void Sample(PlayerAccount account) => EventSamples.Furnish(account);
}

/// <summary>The list of events, and the selected one.</summary>
public sealed partial class LiveOpsEventsView : TabView
{
    [Part] private LiveOpsEventIcon _icon = null!;

    internal LiveOpsEventIcon Icon => _icon;

    /// <summary>The types of events that take place again and again.</summary>
    [Field] internal List<string> Types { get; private set; } = [];
}

/// <summary>
/// The button that selects an event: <c>&lt;LiveOpsEventsSidebarButtonView shown="{this}" selected="{Current}" onClick="Choose"/&gt;</c>.
/// </summary>
public sealed partial class LiveOpsEventsSidebarButtonView : Button
{
    [Bind] public partial ShownEvent? Shown { get; set; }
    [Bind] public partial ShownEvent? Selected { get; set; }

    [Bind] public bool IsSelected => Shown != null && Shown == Selected;
}
