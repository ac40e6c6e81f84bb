/*
 * Follows the match through the referee and shows the event's tasks in a panel that slides in from
 * the side. When the match starts, Setup picks the tasks, the dialog shows the longer list first,
 * and the panel comes once that has closed; after a reconnect the panel comes at once. Kills put
 * completed tasks into a queue, which a single routine empties by announcing one task at a time.
 * The bindings derive from Tasks, IsOpen and Accomplished what the closed panel shows.
 */
using System.Numerics;
using Engine.Ui;
using Game.Account.Events;
using Game.Match.Flow;
using Game.Match.Players;
using Game.Match.Simulation;
using Game.Metagame.Events;
using Game.Platform.Preferences;
using Game.Screens.Events;
using Protos;

namespace Game.Screens.Hud;

/// <summary>
/// Shows the tasks of the special event during its match: one task while it is
/// closed, several while it is open, and each task that was just completed.
/// </summary>
public sealed partial class EventsMissionDropdown : UiBehaviour, IMatchRefereeObserver
{
    private const int MostTasks = 3;
    private const float SecondsToCome = 0.25f;
    private const float SecondsToOpen = 0.15f;
    private const float SecondsToRead = 2;
    private const float Row = 70, Frame = 82;
    private const float Outside = -1200;

    [Dependency] private partial GameCore? Core { get; }
    [Dependency] private partial MainPlayerHolder? MainPlayer { get; }
    [Dependency] private partial MetagameLiveOpsEventsCache? Events { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial EventsAttributesObject Looks { get; }

    /// <summary>The complete list, which is shown at the beginning.</summary>
    [Field] private EventsMissionContainer _dialog = null!;

    [Part] private RectTransform _panel = null!;
    [Part] private RectTransform _arrow = null!;

    /// <summary>
    /// Filled by kill reports and emptied by Tell, so several tasks completed by one kill are
    /// announced in turn.
    /// </summary>
    private readonly Queue<MissionTask> _done = [];
    private Tween _opening;
    /// <summary>
    /// True while Tell runs, so that a second routine does not take tasks from the same queue.
    /// </summary>
    private bool _isTelling;

    [Bind] public partial string EventName { get; private set; } = "";
    [Bind] public partial IReadOnlyList<MissionTask> Tasks { get; private set; } = [];
    [Bind] public partial bool IsOpen { get; private set; }

    /// <summary>The task that the player has just completed.</summary>
    [Bind] public partial MissionTask? Accomplished { get; private set; }

    [Bind] public MissionTask? First => Tasks.Count > 0 ? Tasks[0] : null;
    [Bind] public bool ShowsFirst => !IsOpen && Accomplished == null;
    [Bind] public bool ShowsAccomplished => !IsOpen && Accomplished != null;

    /// <summary>
    /// A closed panel has one row, 82 + 70 = 152, and an open one with three tasks has 82 + 3 * 70
    /// = 292.
    /// </summary>
    private float Height => Frame + Row * (IsOpen ? Tasks.Count : 1);

    public void OnMatchStateChange(MatchState oldState, MatchState newState, bool isServer)
    {
        if (!isServer && newState == MatchState.Running && Setup())
            StartRoutine(Introduce());
    }

    public void OnSomeoneDiesDetailed(SomeoneDiesDetailedStruct data)
    {
        // Goes on only if the player's opponent died, and the main player is the local one with a
        // known profile.
        if (data.PlayerDied || MainPlayer is not { IsLocal: true, Behaviour.Profile: { } own })
            return;

        // Checks only the tasks kept for this panel, not the further ones that the dialog may
        // list.
        foreach (var task in Tasks)
        {
            if (task.Task.IsCompletedByKill(own.CharacterKey, data.OtherChar ?? "", $"{own.CharacterKey}_{own.SkinId}"))
                _done.Enqueue(task);
        }

        if (!_isTelling && _done.Count > 0 && IsActiveAndEnabled)
            StartRoutine(Tell());
    }

    protected override void Awake() => _panel.SceneObject.SetActive(false);

    protected override void Start()
    {
        if (!Core.Exists() || !GameCore.Enabled)
            return;

        Core.RefereeHolder.AddObserver(this);

        // After a reconnect the match is already running, and no change of its state is reported.
        Core.RefereeHolder.AddStartHandler(() =>
        {
            // The handler can run after this view is destroyed, hence the first check. An empty
            // task list means that the regular start has not set up the panel already.
            if (this.Exists() && GameCore.MatchReferee is { State: MatchState.Running } && Tasks.Count == 0 && Setup())
                SlideToRight();
        });
    }

    /// <summary>
    /// A routine that is cut off does not reach its own reset. If _isTelling stayed true, no later
    /// task would be announced.
    /// </summary>
    protected override void OnDisable() => (_isTelling, Accomplished) = (false, null);

    protected override void OnDestroy()
    {
        if (Core.Exists() && GameCore.Enabled)
            Core.RefereeHolder.RemoveObserver(this);
    }

    /// <returns>Whether the match counts for an event that has tasks in matches.</returns>
    private bool Setup()
    {
        if (!Session.IsPayingEnergy || Events?.SpecialEvent is not { } special)
            return false;

        // Sorts by points, highest first, so that cutting the list keeps the most valuable tasks.
        // The dialog gets the uncut array and applies its own limit.
        MissionTask[] tasks = [.. from task in special.Tasks where new EventTaskCounter(task, 0, task.Points).IsGameplayTask orderby task.Points descending select new MissionTask(this, task)];
        (EventName, Tasks) = (Localize(Looks.GetAttributes(special.Pack).EventNameLocalizationKey), [.. tasks.Take(MostTasks)]);
        _dialog.Setup(EventName, tasks);
        return tasks.Length > 0;
    }

    private IEnumerator<Wait> Introduce()
    {
        _dialog.Show();
        // IsShown is already true during the dialog's opening delay, so the wait does not end
        // before the list has appeared.
        while (_dialog.IsShown)
            yield return Wait.NextFrame;

        SlideToRight();
    }

    private void SlideToRight()
    {
        _panel.SceneObject.SetActive(true);
        _panel.SetSize(Axis.Vertical, Height);
        _panel.AnchoredPosition = new Vector2(Outside, 0);
        _panel.TweenAnchoredMove(Vector2.Zero, SecondsToCome).Ease(Ease.OutBack).For(_panel);
    }

    [Handler]
    public void Toggle()
    {
        // Ignores taps while the height is still changing.
        if (_opening.IsAlive)
            return;

        // Must change before Height is read below, because Height then gives the size to animate
        // to.
        IsOpen = !IsOpen;
        _arrow.LocalEulerAngles = new Vector3(0, 0, IsOpen ? 0 : 180);
        _opening = Tween.Value(_panel.Size.Y, Height, SecondsToOpen, height => _panel.SetSize(Axis.Vertical, height)).For(this);
    }

    /// <summary>Shows completed tasks one after the other.</summary>
    private IEnumerator<Wait> Tell()
    {
        _isTelling = true;
        // Also picks up tasks that are added while an earlier one is on show.
        while (_done.TryDequeue(out var task))
        {
            Accomplished = task;
            yield return Wait.Seconds(SecondsToRead);
            Accomplished = null;
        }

        _isTelling = false;
    }
}

/// <summary>A task of the event during a match.</summary>
public sealed partial record MissionTask(EventsMissionDropdown View, EventTask Task)
{
    [Bind] public EventTaskRow Row { get; } = new(Task, IsDark: false);
    [Bind] public string Points => $"+{Task.Points}";
    /// <summary>
    /// True only while the view announces this task, so it is no lasting mark of completion.
    /// </summary>
    [Bind] public bool IsAccomplished => View.Accomplished?.Task == Task;
}

/// <summary>A task in the list: <c>&lt;DropdownMissionTaskView task="{this}"/&gt;</c>.</summary>
public sealed partial class DropdownMissionTaskView : UiBehaviour
{
    [Bind] public partial MissionTask? Task { get; set; }
}
