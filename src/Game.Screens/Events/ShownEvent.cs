using Engine.Ui;
using Game.Account.Events;
using Game.Account.Rewards;
using Game.Metagame;
using Game.Metagame.Events;
using Game.Platform.Clock;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Events;

/// <summary>The data that screens show about a live event.</summary>
/// <remarks>The object stays the same while the event changes.</remarks>
public sealed partial class ShownEvent
{
    /// <summary>The index of the last row that is visible without scrolling.</summary>
    private const int LastRowInSight = 2;

    private const int MilestonesInARow = 3;

    [Dependency] private static partial MetagameCacheCollection Caches { get; }
    [Dependency] private static partial LiveOpsEventsAssetsConfig Looks { get; }

    private readonly Derived<bool> _isOver;
    private readonly Derived<IReadOnlyList<object>> _rows;
    private Event _last;

    /// <param name="id">Empty for a type of events of which none is running.</param>
    public ShownEvent(string id, string type = "")
    {
        (Id, _last) = (id, new Event { Id = id, Type = type });
        _isOver = new(() => (long)Event.EndsAt <= Caches.Clock.Now(), isPatient: false);
        _rows = new(ListRows);
    }

    public string Id { get; }
    public string Type => Event.Type;

    /// <summary>The event in its present state. After the account has dropped it, the last known state.</summary>
    [Bind] public Event Event => _last = EventRules.Find(Caches.Account, Id) ?? _last;

    [Bind] public string Name => Localize($"liveops_event_name_{Type}");
    [Bind] public string Header => Event.LocalizedHeader();
    [Bind] public string Description => Event.LocalizedDescription();
    [Bind] public PanelLook? Look => Looks.EventBackground(Event);
    [Bind] public int Score => Event.Score;

    /// <summary>Whether no event of the type is running now.</summary>
    [Bind] public bool IsBreak => Id.Length == 0;

    [Bind] public bool IsOver => !IsBreak && _isOver.Value;
    [Bind] public string TimeLeft => IsBreak ? Localize("contest_soon") : IsOver ? "" : TimeTexts.PrettyStringFromSeconds(Caches.LiveOpsEventsCache.GetEventRemainingTimeInSeconds(Event));

    /// <summary>The number of unclaimed rewards, and 1 for a running event that the player has not looked at.</summary>
    [Bind] public int News => IsBreak ? 0 : Event.CountAvailableRewards() + ((IsOver ? HasRank : !Event.Seen) ? 1 : 0);

    /// <summary>Whether the player has reached all milestones, so that only the ranking is left to improve.</summary>
    [Bind] public bool IsForThePodium => !IsOver && Event.HasCompletedAllMilestones();

    /// <summary>Whether the player has a rank with a reward.</summary>
    [Bind] public bool HasRank => EventRanks.HasRank(Event.Rank);

    [Bind] public string Placement => EventRanks.GetLocalizedPlacement(Event.Rank, RankStep, withLineBreak: true);
    [Bind] public string PlaceLine => Localize("liveops_placement", EventRanks.GetLocalizedPlacement(Event.Rank, RankStep));
    [Bind] public LiveEventRankLook RankLook => Looks.RankLook(Event.Rank);

    /// <summary>The rewards: those of the ranking, of which only the first is shown until all milestones are reached, and the milestones.</summary>
    [Bind] public IReadOnlyList<object> Rows => _rows.Value;

    /// <summary>The index of the row to scroll to: the first row with an unclaimed milestone, if it is not visible anyway.</summary>
    [Bind] public int RowThatMatters => Rows.ToList().FindIndex(static row => row is EventMilestoneRow { IsCollected: false }) is > LastRowInSight and var row ? row : 0;

    internal static int RankStep => (int)Caches.Account.Config.LiveOpsEventsConfig.RankStep;

    /// <summary>Sorts rewards for the screen, the most exciting first.</summary>
    internal static IReadOnlyList<Reward> Sort(Event evt, IEnumerable<Reward> rewards) => RewardUtils.Sort(Caches.Account, rewards, (long)evt.EndsAt);

    /// <summary>The rewards of the ranking, from the first position down.</summary>
    internal static IReadOnlyList<EventPrize> ListPrizes(Event evt) =>
        [.. evt.RankRewards.OrderBy(static group => group.Key).Select(group => new EventPrize((int)group.Key, Looks.RankLook((int)group.Key), Sort(evt, group.Value.Rewards)))];

    private IReadOnlyList<object> ListRows()
    {
        var evt = Event;
        var milestones = evt.ListMilestones().Select(milestone => new EventMilestone(milestone with { Rewards = Sort(evt, milestone.Rewards) }, evt.Score, IsOver));
        var prizes = ListPrizes(evt);
        return IsOver ? [.. prizes.Where(prize => prize.Rank == evt.Rank).Select(static prize => prize with { IsWon = true }), .. Arrange([.. milestones.Where(static milestone => milestone.IsReached)])]
            : IsForThePodium ? [.. prizes, .. Arrange([.. milestones])]
            : [.. prizes.Take(1), .. Arrange([.. milestones])];
    }

    /// <summary>Distributes the milestones evenly over rows.</summary>
    private static IEnumerable<EventMilestoneRow> Arrange(EventMilestone[] milestones)
    {
        var rows = Math.Max(1, (milestones.Length + MilestonesInARow - 1) / MilestonesInARow);
        return milestones.Chunk(Math.Max(1, (milestones.Length + rows - 1) / rows)).Select(static row => new EventMilestoneRow(row));
    }
}

/// <summary>The rewards for a group of positions in the ranking of an event.</summary>
/// <param name="Rank">The group, of <see cref="LiveEventRank"/>.</param>
public sealed record EventPrize(int Rank, LiveEventRankLook Look, IReadOnlyList<Reward> Rewards)
{
    /// <summary>The text that names the positions.</summary>
    public string Placement => EventRanks.GetLocalizedPlacement(Rank, ShownEvent.RankStep);

    /// <summary>Whether the player has won it.</summary>
    public bool IsWon { get; init; }

    public string Caption => IsWon ? Localize("event_your_prize") : Rank == (int)LiveEventRank.FirstPlace ? Localize("event_champion") : "";
}

/// <summary>Milestones in a row of the screen.</summary>
public sealed record EventMilestoneRow(IReadOnlyList<EventMilestone> Milestones)
{
    public bool IsCollected => Milestones.All(static milestone => milestone.IsCollected);
}

/// <summary>A milestone of an event, and the player's distance from it.</summary>
/// <param name="IsOver">Whether the event has ended. Then all remaining rewards are claimed together.</param>
public sealed record EventMilestone(Milestone Milestone, int Score, bool IsOver)
{
    public IReadOnlyList<Reward> Rewards => Milestone.Rewards;
    public int Number => Milestone.Index + 1;
    public int Points => Milestone.Points;

    /// <summary>The text with the number of missing points.</summary>
    public string Missing => Localize("unlock_with_points", Points - Score);

    public bool IsReached => Milestone.State is MilestoneCard.RewardState.ReadyToCollect or MilestoneCard.RewardState.PendingToCollect;
    public bool IsReady => !IsOver && Milestone.State == MilestoneCard.RewardState.ReadyToCollect;
    public bool IsWon => IsOver && IsReached;
    public bool IsPending => !IsOver && Milestone.State == MilestoneCard.RewardState.PendingToCollect;
    public bool IsInProgress => Milestone.State == MilestoneCard.RewardState.InProgress;
    public bool IsLocked => Milestone.State == MilestoneCard.RewardState.Locked;
    public bool IsCollected => Milestone.State == MilestoneCard.RewardState.Collected;
}
