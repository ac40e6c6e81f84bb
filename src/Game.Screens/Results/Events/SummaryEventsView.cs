using Engine.Ui;
using Game.Account.Events;
using Game.Metagame.Events;
using Game.Platform.Clock;
using Game.Platform.Texts;
using Game.Screens.Widgets;
using Protos;

namespace Game.Screens.Results;

public enum SummaryScreenTabType
{
    DailyMissions,
    Events,
}

/// <summary>The live events that are running, with the player's progress through the match: <c>&lt;SummaryEventsView events="{Events}"/&gt;</c>.</summary>
public sealed partial class SummaryEventsView : UiBehaviour
{
    [Bind] public partial IReadOnlyList<SummaryEvent> Events { get; set; } = [];

    /// <summary>Hides the heading, since the tabs above say the same.</summary>
    [Bind] public partial bool HasTabs { get; set; }
}

/// <summary>A live event after a match.</summary>
/// <param name="Before">The score at the beginning of the match.</param>
public sealed partial record SummaryEvent(Event Event, int Before, int Score, int Progress)
{
    [Dependency] private static partial SafeClock Clock { get; }

    [Bind] public Event Evt => Event;
    [Bind] public string Title => Event.LocalizedHeader();
    [Bind] public TimeSpan EndsIn => Clock.Until((long)Event.EndsAt);
    [Bind] public string Gained => Score > Before ? $"+{Score - Before}" : "";
}

/// <summary>An event in the summary of a match. A tap explains it.</summary>
public sealed partial class SummaryEventCellView : UiBehaviour
{
    [Dependency] private partial RewardPictures Pictures { get; }

    [Part] private LiveOpsEventProgressionPanelProgressBar _bar = null!;

    [Bind] public partial SummaryEvent? Shown { get; set; }

    protected override void OnEnable() => OnShownChanged();

    partial void OnShownChanged()
    {
        if (Shown is not { Event: var evt } shown || !IsActiveAndEnabled)
            return;

        _bar.Setup(evt.MilestonesRewards.Count, evt.GetWay(shown.Before), evt.GetWay(shown.Score));
        if (evt.AvailableMilestones.FirstOrDefault() is { Rewards: [.., var prize], Points: var points })
            _bar.SetPrize(hasPrize: true, evt.Milestones.Count(milestone => milestone.Points <= points), Pictures.Find(prize), canUseLargeVersion: false);
    }

    [Handler]
    private void Explain() => TooltipView.Explain(RectTransform, Shown!.Event.LocalizedHeader(), Shown.Event.LocalizedDescription(), AnchorType.Left);
}
