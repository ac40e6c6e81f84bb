/*
 * Splits an event's tasks into those with bonus points and the rest, and lists both groups in a
 * popup whose box grows with the number of tasks. The model is built with EventTasksToRead.Of
 * before the popup opens, and the bindings only read the sizes of its two lists.
 */
using System.Numerics;
using Engine.Ui;
using Game.Account.Events;
using Game.Screens.Navigation;
using Protos;

namespace Game.Screens.Events;

/// <summary>The tasks that bring points in an event. Those with a bonus are separate.</summary>
public sealed record EventTasksToRead(IReadOnlyList<EventTask> Bonus, IReadOnlyList<EventTask> Others)
{
    /// <summary>
    /// The second filter negates the first, so each task lands in exactly one list, and a bonus of
    /// zero or less counts as none. Bonus tasks start with the highest Points, the others with the
    /// lowest.
    /// </summary>
    public static EventTasksToRead Of(Event evt) => new(
        [.. evt.Tasks.Where(static task => task.BonusPoints > 0).OrderByDescending(static task => task.Points)],
        [.. evt.Tasks.Where(static task => task.BonusPoints <= 0).OrderBy(static task => task.Points)]);
}

/// <summary>Lists the tasks that bring points in an event.</summary>
[Screen]
public sealed partial class LiveOpsEventRulesPopupViewController : PopupController<LiveOpsEventRulesPopupView, EventTasksToRead>
{
    /// <summary>
    /// Caption is added only if there are bonus tasks: one bonus task and two others make the box
    /// 190 + 74 + 3 * TaskViewHeight high.
    /// </summary>
    private const int Frame = 190, Caption = 74;

    [Bind] public bool HasBonus => Model.Bonus.Count > 0;
    [Bind] public bool HasOthers => Model.Others.Count > 0;

    /// <summary>The size of the box, which fits its content.</summary>
    [Bind] public Vector2 BoxSize => new(1100, Frame + (HasBonus ? Caption : 0) + (Model.Bonus.Count + Model.Others.Count) * EventPointsView.TaskViewHeight);

    protected override void Present()
    {
        base.Present();
        this.ReportShow();
    }

    protected override void Dismiss()
    {
        this.ReportExit();
        base.Dismiss();
    }

    [Sample]
    private static EventTasksToRead Sample() => new(
        [new EventTask { Type = EventTaskRules.Placement, Points = 15, PointsBase = 10, NameKey = "event_first_place_task", Arguments = { ["placement"] = "1" } }],
        [new EventTask { Type = EventTaskRules.KillGuard, Points = 1, PointsBase = 1 }, new EventTask { Type = EventTaskRules.Kill, Points = 3, PointsBase = 3, NameKey = "event_kill_task" }]);
}
