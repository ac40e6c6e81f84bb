using Engine.Ui;
using Game.Account;
using Game.Account.AbTests;
using Game.Account.Events;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Platform.Reporting;
using Game.Screens.Measurements;
using Game.Screens.Navigation;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;

namespace Game.Screens.Events;

public enum LiveEventsScreenTabType
{
    /// <summary>The event whose matches cost energy.</summary>
    Special,

    /// <summary>The events with a ranking.</summary>
    Ranked,
}

/// <summary>The live events, with their tasks and rewards.</summary>
[Screen, Page(LeadsBack = true), ShowsWallet(WalletPanels.Common | WalletPanels.Energy | WalletPanels.EventTickets), Measured("MissionsController", Segment = "LiveEventsView")]
public sealed partial class LiveEventsController : ViewControllerImplementation<LiveEventsView>
{
    /// <summary>Names the visit to this screen in analytics.</summary>
    private const string Visit = "missions";

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameLiveOpsEventsClient Client { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }

    private readonly Dictionary<LiveEventsScreenTabType, ViewController> _pages = [];
    private readonly Derived<bool> _isOpen;
    private Reaction<bool>? _opening;
    private Reaction<(int Special, int Ranked)>? _news;
    private ViewController? _shown;

    public LiveEventsController()
    {
        _isOpen = new(() => EventRules.IsOpen(Caches.Account));
        Tabs.Selected = Caches.LiveOpsEventsCache.SpecialEvent != null ? LiveEventsScreenTabType.Special : LiveEventsScreenTabType.Ranked;
        Tabs.TabChanged += _ => Turn();

        // Created here, so that a screen created in advance includes its first page.
        Find(Tabs.Selected);
    }

    [Bind] public TabBar<LiveEventsScreenTabType> Tabs { get; } = new(new(LiveEventsScreenTabType.Special, "events_special", "energy"), new(LiveEventsScreenTabType.Ranked, "events_ranked", "podium"));

    /// <summary>Whether there are several kinds of events to choose from.</summary>
    [Bind] public bool HasTabs => IsOpen && Caches.Account.HasSpecialEvents;

    [Bind] public bool IsOpen => _isOpen.Value;

    /// <summary>The reason why the player has no access to events yet.</summary>
    [Bind] public string Reason => IsOpen ? "" : DescribeLock();

    /// <summary>Selects an event, if it exists.</summary>
    public void SelectEvent(string eventId)
    {
        if (EventRules.Find(Caches.Account, eventId) is not { } evt)
            return;

        // Remaining rewards of ended special events are listed with the ranked events.
        Tabs.Selected = Caches.LiveOpsEventsCache.SpecialEvent?.Id == eventId ? LiveEventsScreenTabType.Special : LiveEventsScreenTabType.Ranked;
        if (Find(Tabs.Selected) is LiveOpsEventsController ranked)
            ranked.SelectEvent(evt);

        if (_shown != null)
            Turn();
    }

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction(Visit);
        this.ReportShow(interaction: Visit);
        Refresh().Forget();
        _opening = new Reaction<bool>(ViewInstance, () => IsOpen, _ => Turn());
        _news = new(ViewInstance, () => (Caches.LiveOpsEventsCache.CountSpecialNews(), Caches.LiveOpsEventsCache.CountRankedNews()), news =>
            (Tabs[LiveEventsScreenTabType.Special].News, Tabs[LiveEventsScreenTabType.Ranked].News) = news);
    }

    protected override void DismissImplementation()
    {
        // Detaching lets the page report its own exit.
        Leave();
        base.DismissImplementation();
    }

    protected override void Dismiss()
    {
        _opening?.Dispose();
        _news?.Dispose();
        this.ReportExit(interaction: Visit);
        Analytics.StopInteraction(Visit);
        base.Dismiss();
    }

    public override void Destroy()
    {
        foreach (var page in _pages.Values)
            page.Destroy();

        base.Destroy();
    }

    private void Turn()
    {
        Leave();
        if (!IsOpen)
            return;

        _shown = Find(Tabs.Selected);
        AttachViewController(_shown);
    }

    private ViewController Find(LiveEventsScreenTabType tab)
    {
        if (!_pages.TryGetValue(tab, out var page))
            _pages[tab] = page = tab == LiveEventsScreenTabType.Special ? new LiveOpsEventsRevampController() : new LiveOpsEventsController();

        return page;
    }

    private void Leave()
    {
        if (_shown is { } page)
            DetachViewController(page, afterExit: null);

        _shown = null;
    }

    /// <summary>Loads the events if the cached ones may be outdated. The cached ones are shown meanwhile.</summary>
    private async Task Refresh()
    {
        if (IsOpen && Caches.LiveOpsEventsCache is { IsDirty: true } or { IsNewsDue: true })
            await Task.WhenAny(Client.GetEvents());
    }

    private string DescribeLock()
    {
        var config = Caches.Account.Config.LiveOpsEventsConfig;
        if (Caches.PlayerCache.MaxLeague < config.MinPlayerLeague)
            return Localize("live_events_league_locked_message", config.MinPlayerLeague);

        Caches.UnlockedFeaturesCache.IsFeatureEnabled(config.FeatureUnlocked, out var trophies);
        return trophies > Caches.PlayerCache.SeasonMaxTrophies ? Localize("game_mode_requirement_trophies", trophies) : Localize("trophy_road_unlock_events");
    }

    [Sample] private static void Sample(PlayerAccount account) => EventSamples.Furnish(account);
}

/// <summary>The bar above the pages of events.</summary>
public sealed partial class LiveEventsView : FramedView;
