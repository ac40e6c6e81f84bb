/*
 * Supplies events, tasks and rankings to the view. Events, tasks and special events are fixed
 * lists made with the controller, while the ranks are computed from the looks in the config.
 * Sample gives the account the seasonal currency "tickets".
 */
using Engine.Ui;
using Game.Account;
using Game.Metagame.Events;
using Game.Screens.Events;
using Game.Screens.Navigation;
using Protos;
using Timestamp = Google.Protobuf.WellKnownTypes.Timestamp;

namespace Thicket.Views;

/// <summary>An event of each group, with its tasks and the leading players.</summary>
[Screen]
internal sealed partial class SampleEventsController : MenuController<SampleEventsView>
{
    [Dependency] private partial LiveOpsEventsAssetsConfig Looks { get; }

    /// <summary>
    /// One event for each value of EventGroup, then two with extra data. Char and Gameplay
    /// therefore occur twice, once plain and once with an argument or an extra group.
    /// </summary>
    [Bind]
    public IReadOnlyList<Event> Events { get; } =
    [
        .. Enum.GetValues<EventGroup>().Select(static group => new Event { Group = group }),
        new Event { Group = EventGroup.Char, GroupArguments = { "panda" } },
        new Event { Group = EventGroup.Gameplay, ExtraGroup = "clan" },
    ];

    /// <summary>
    /// The last task has no NameKey, unlike the other two.
    /// </summary>
    [Bind]
    public IReadOnlyList<EventTask> Tasks { get; } =
    [
        new EventTask { Type = "kill", PointsBase = 2, NameKey = "event_kill_task" },
        new EventTask { Type = "placement", PointsBase = 5, NameKey = "event_first_place_task", Arguments = { ["placement"] = "1" } },
        new EventTask { Type = "kill_guard", PointsBase = 1 },
    ];

    /// <summary>A new event, and one with progress.</summary>
    [Bind]
    public IReadOnlyList<Event> Special { get; } =
    [
        new Event { Pack = "event_guards" },
        new Event { Pack = "event_default", Seen = true, Score = 20, MilestonesRewards = { [10] = new RewardList() } },
    ];

    /// <summary>
    /// Places run from 1 to 5, and the same 5 is passed as the total for the placement text.
    /// </summary>
    [Bind] public IReadOnlyList<RankRow> Ranks => [.. Enumerable.Range(1, 5).Select(place => new RankRow(Looks.RankLook(place), EventRanks.GetLocalizedPlacement(place, 5)))];

    /// <summary>
    /// The expiry counts seconds from 1970 and falls in the year 2096, so the tickets stay current.
    /// </summary>
    [Sample]
    private static void Sample(PlayerAccount account) =>
        account.Events.Data.SeasonalCurrencies.Add(new SeasonalCurrency { Name = "tickets", Amount = 145, ExpireDate = new Timestamp { Seconds = 4_000_000_000 } });
}

/// <summary>A row of a ranking.</summary>
internal sealed partial record RankRow(LiveEventRankLook Look, string Placement);
