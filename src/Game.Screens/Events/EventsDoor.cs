/*
 * Picks one live event to stand for all of them on the home screen and opens the events screen
 * with it selected. Shown makes the choice, and the picture, the end time and the selection on
 * entry all follow from it, so they agree with each other.
 */
using Engine.Ui;
using Game.Account.AbTests;
using Game.Account.Events;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Metagame.Players;
using Game.Platform.Reporting;
using Game.Screens.Home;
using Protos;

namespace Game.Screens.Events;

/// <summary>Leads from the home screen to the live events, first to one with unclaimed rewards.</summary>
[Door(DoorPlace.Events)]
public sealed partial class EventsDoor : Door
{
    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial LiveOpsEventsAssetsConfig Looks { get; }
    [Dependency] private partial EventsAttributesObject SpecialLooks { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Screens Screens { get; }

    private readonly Derived<string> _shown;
    private readonly Derived<Sprite?> _picture;
    private readonly Derived<long?> _ends;

    public EventsDoor()
    {
        _shown = new(() => Shown?.Id ?? "");
        _ends = new(() => (long?)Shown?.EndsAt);
        // Without an event there is no picture. A special event takes its flag by pack, which is
        // also null until the picture has been downloaded.
        _picture = new(() => _shown.Value.Length == 0 || Shown is not { } evt ? null : evt.IsSpecial ? SpecialLooks.GetAttributes(evt.Pack).EventFlagIcon : Looks.EventIcon(evt));
    }

    public override bool IsOpen => true;
    public override int News => Events.CountRankedNews() + Events.CountSpecialNews();
    public override long? Ends => _ends.Value;
    public override Sprite? Picture => _picture.Value;

    private MetagameLiveOpsEventsCache Events => Caches.LiveOpsEventsCache;

    /// <summary>
    /// The order decides: a special event wins even when another event has rewards to collect. Null
    /// if there is no event at all.
    /// </summary>
    private Event? Shown => Events.SpecialEvent ?? Events.GetFirstEventWithRewardToCollect() ?? Events.GetFirstUnseenEvent() ?? Events.GetLongestEvent();

    public override void Enter() => Go().Forget();

    private async Task Go()
    {
        // A true result ends the visit here, before an interaction is started or a click reported.
        if (await new DownloadNotice().Show(isTeam: true))
            return;

        // Must precede the report, which reads InteractionId. The reports of LiveEventReports read
        // it from GameAnalytics too.
        Analytics.StartInteraction();
        var (name, hasEvent) = Caches.Account.HasSpecialEvents ? ("liveOpsEventsRevamp", Events.SpecialEvent != null) : ("liveOpsEvents", Events.EventsToShow().Count > 0);
        Analytics.Send(new Clicked(name, hasEvent, Analytics.InteractionId, new WalletParameters(Caches), new StatusParameters(Caches)));
        var shown = Shown?.Id ?? "";
        await Screens.Open<LiveEventsController>(setup: events => events.SelectEvent(shown));
    }

    [AnalyticsEvent("LiveEventButtonClicked")]
    private sealed record Clicked(string EventScreenName, bool HasActiveEventOrPending, string InteractionId, WalletParameters Wallet, StatusParameters Status);
}
