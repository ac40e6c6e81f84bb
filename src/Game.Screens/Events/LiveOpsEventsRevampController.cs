/*
 * Runs the screen of the special event: its tasks, milestones, offer of energy and progress. The
 * id in the events cache decides which ShownEvent is current, and the bound properties about the
 * event are computed from it, with empty or zero values while there is none. Present starts a
 * reaction on the event's id, score and progress, whose callback ShowWay works out the way to
 * show, marks the event as seen and stores how much of the score was shown. Dismiss ends that
 * reaction. The energy offer comes from the shop cache and does not depend on the current event.
 */
using System.Numerics;
using Engine.Ui;
using Game.Account;
using Game.Account.Events;
using Game.Account.Rewards;
using Game.Account.Shop;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Platform.Reporting;
using Game.Screens.Home;
using Game.Screens.Navigation;
using Game.Screens.Shop;
using Game.Screens.StatusBar;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Events;

/// <summary>The special event, whose matches cost energy.</summary>
[Screen]
public sealed partial class LiveOpsEventsRevampController : TabViewController<LiveOpsEventsRevampView>
{
    /// <summary>
    /// With three or more tasks, GrandPrize is null.
    /// </summary>
    private const int MostTasksBesidePrize = 2;

    [Dependency] private partial MetagameCacheCollection Caches { get; }
    [Dependency] private partial MetagameLiveOpsEventsClient Client { get; }
    [Dependency] private partial WalletController Wallet { get; }
    [Dependency] private partial GameAnalytics Analytics { get; }
    [Dependency] private partial Screens Screens { get; }
    [Dependency] private partial EventsAttributesObject Looks { get; }

    private readonly EventClaims _claims = new(hasSidebarPreview: false);
    private readonly LiveEventReports _reports = new();
    private readonly PlayRoad _road = new();
    private readonly Derived<string> _id;
    /// <summary>
    /// Reads only the id. ShownEvent looks up the present state of its event by itself, so a new
    /// score needs no new object.
    /// </summary>
    private readonly Derived<ShownEvent?> _current;
    private readonly Derived<IReadOnlyList<Milestone>> _milestones;
    private readonly Derived<MetagameOffer?> _offer;
    /// <summary>
    /// Null until the first Present, which is why Dismiss checks for it.
    /// </summary>
    private Reaction<(string, int, int)>? _progress;

    public LiveOpsEventsRevampController()
    {
        _id = new(() => Caches.LiveOpsEventsCache.SpecialEvent?.Id ?? "");
        // An empty id gives null here, not a ShownEvent with an empty id, which would mean a break
        // between events.
        _current = new(() => _id.Value is { Length: > 0 } id ? new ShownEvent(id) : null);
        // Only the rewards inside a milestone are sorted. The milestones keep the order of
        // ListMilestones, because ShowWay finds one by its index and GrandPrize takes the last.
        // The copy made by "with" leaves the event's own milestone as it was.
        _milestones = new(() => Current is not { Event: var evt } ? [] : [.. evt.ListMilestones().Select(milestone => milestone with { Rewards = ShownEvent.Sort(evt, milestone.Rewards) })]);
        // Both conditions matter: the offer must be for special events and its reward must be a
        // single one of energy, since Energy shows only the first reward.
        _offer = new(() => Caches.ShopCache.EventOffers.Find(static offer => offer.DataOffer.Type == OfferTypes.SpecialEvent && RewardUtils.IsRewardSingleEnergy(offer.OfferProduct.Rewards)));
    }

    public override string ScreenName => "liveOpsEventsRevamp";
    public override string ScreenId => ScreenName;
    public override string OriginalLocation => "Missions";

    /// <summary>The special event; none while there is none.</summary>
    [Bind] public ShownEvent? Current => _current.Value;

    [Bind] public string Title => Current == null ? "" : Localize(Attributes!.EventNameLocalizationKey);
    [Bind] public Sprite? Flag => Attributes?.EventFlagIcon;
    /// <summary>
    /// Zero both when there is no event and when the event has no energy settings.
    /// </summary>
    [Bind] public uint EnergyCost => Current?.Event.EventEnergy?.EnergyCost ?? 0;

    /// <summary>The tasks that bring points, the most valuable first.</summary>
    [Bind] public IReadOnlyList<EventTask> Tasks => Current == null ? [] : [.. Current.Event.Tasks.OrderByDescending(static task => task.Points)];

    /// <summary>Size of the list of tasks, in design units.</summary>
    [Bind] public Vector2 TasksSize => new(-52, Tasks.Count * EventPointsView.TaskViewHeight + 36);

    [Bind] public IReadOnlyList<Milestone> Milestones => _milestones.Value;

    /// <summary>The reward of the last milestone until the player has claimed it, if there is space for it.</summary>
    [Bind] public Reward? GrandPrize => Tasks.Count <= MostTasksBesidePrize && Milestones is [.., { State: not MilestoneCard.RewardState.Collected }] ? Milestones[^1].Rewards.FirstOrDefault() : null;

    /// <summary>The index of the first milestone that is not claimed yet, or else of the last one.</summary>
    [Bind] public int CurrentMilestone => Milestones.ToList().FindIndex(static milestone => milestone.State != MilestoneCard.RewardState.Collected) is >= 0 and var next ? next : Math.Max(0, Milestones.Count - 1);

    /// <summary>The progress since the player's last visit.</summary>
    [Bind] public partial MilestoneProgress? Way { get; private set; }

    /// <summary>A discounted offer of energy for the event.</summary>
    [Bind] public ShopProduct? Offer => _offer.Value?.OfferProduct;

    [Bind] public Reward? Energy => Offer?.Rewards[0];
    [Bind] public float OfferValue => _offer.Value?.Value ?? 0;

    private EventAttributes? Attributes => Current == null ? null : Looks.GetAttributes(Current.Event.Pack);

    protected override void Present()
    {
        base.Present();
        Analytics.StartInteraction();
        this.ReportShow();
        _reports.Select(Current?.Event);
        // The tuple only serves to notice changes. The callback ignores it and reads Current
        // again, and without an event the tuple is a fixed empty value.
        _progress = new Reaction<(string, int, int)>(ViewInstance, () => Current is { Event: var evt } ? (evt.Id, evt.Score, evt.Progress) : ("", 0, 0), _ => ShowWay());
        Caches.LiveOpsEventsCache.RememberEvents();
    }

    protected override void Dismiss()
    {
        _progress?.Dispose();
        base.Dismiss();
    }

    /// <summary>
    /// Left empty because the values on this screen come from the bound properties.
    /// </summary>
    protected override void UpdateView()
    {
    }

    /// <summary>
    /// Handles a change of the event or its score: publishes the way, then reports to the client
    /// what the player has now seen.
    /// </summary>
    private void ShowWay()
    {
        // Assigned before the check, so that an old way disappears when the event does.
        Way = Current?.Event.FindWay();
        if (Current is not { Event: var evt } || Way is not { } way)
            return;

        // Reached only when there is a way to show. SeeEvent may return a reward, which goes to
        // the wallet at once.
        if (Client.SeeEvent(evt.Id) is { } reward)
            Wallet.Earn([reward]);

        // This is the smaller of the score and the points of the way's milestone, so points beyond
        // that milestone do not count as seen yet. With a milestone at 100, a score of 120 gives
        // 120 - 20 = 100, and a score of 80 gives 80 - 0 = 80.
        var seen = evt.Score - Math.Max(0, evt.Score - Milestones[way.Index].Points);
        // The stored score only grows, and an unchanged one causes no call.
        if (seen > evt.LastSeenScore)
            Client.UpdateLastSeenScore(evt.Id, seen).Forget();
    }

    [Handler] private void Play() => _road.PlaySpecialEvent(_reports.Play).Forget();
    [Handler] private void Collect() => _claims.ClaimMilestone(Current!.Event).Forget();
    [Handler] private void GoToStore() => Screens.Open<ShopViewController>(setup: static shop => shop.ScrollToSection(ShopSectionType.Events)).Forget();

    [Sample] private static void Sample(PlayerAccount account) => EventSamples.Furnish(account);
}
