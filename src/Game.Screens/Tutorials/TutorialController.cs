using Engine.Ui;
using Game.Account.Tutorials;
using Game.LiveOps.Popups;
using Game.Platform.Preferences;
using Game.Screens.Chests;
using Game.Screens.Navigation;
using Game.Screens.Startup;
using Game.Screens.Widgets;

namespace Game.Screens.Tutorials;

/// <summary>
/// Guides players through the tutorials of the menus, from screen to screen. If another screen interrupts a tutorial, it continues with the same step
/// at the next visit.
/// </summary>
/// <remarks>Tutorials run in the order in which they were triggered. One that needs another screen does not hold up the others.</remarks>
[Service<IMenuHints>]
internal sealed partial class TutorialController : IMenuHints, IDisposable
{
    private const float SecondsToReact = 0.5f;

    /// <summary>Seconds that the server has to answer the player's action.</summary>
    private const double SecondsToDo = 5;

    /// <summary>The margin beside an element to which a list has scrolled, in design units.</summary>
    private const float RoomInList = 24;

    [Dependency] private partial Overlayer Overlay { get; }
    [Dependency] private partial TutorialReports Reports { get; }
    [Dependency] private partial SceneWireframe Wireframe { get; }
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial PopupTool? Popups { get; }
    [Dependency] private partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private partial ChestArrivals Arrivals { get; }

    private readonly List<Lesson> _triggered = [];
    private readonly CancellationTokenSource _end = new();
    private bool _isPlaying;

    /// <summary>The screen on which the last step was interrupted. The player is not guided there again before its next visit.</summary>
    private ViewController? _left;

    public bool HasOngoingTutorial => FindNext() != null;

    public bool IsTriggered(ConditionalTutorialType type) => _triggered.Exists(lesson => lesson.Tutorial.Type == type);

    public void TriggerTutorial(ConditionalTutorialType type)
    {
        if (IsTriggered(type) || TutorialsConfig.Tutorials.FirstOrDefault(tutorial => tutorial.Type == type) is not { } tutorial || !tutorial.TestCondition())
            return;

        _triggered.Add(new Lesson(tutorial));
        if (!_isPlaying)
            Play().Forget();
    }

    public void Dispose()
    {
        _end.Cancel();
        _end.Dispose();
        _triggered.Clear();
    }

    private async Task Play()
    {
        _isPlaying = true;
        try
        {
            var end = _end.Token;
            while (_triggered.Count > 0)
            {
                await GameTask.Until(() => _triggered.Exists(static lesson => lesson.IsLearnt) || (Events.Enabled && FindNext() != null), end);
                if (_triggered.Find(static lesson => lesson.IsLearnt) is { } learnt)
                {
                    Finish(learnt, learnt.Deed);
                    continue;
                }

                // Other screens that open in this time come first. So does a new chest, which the lion would cover.
                await GameTask.Delay(SecondsToReact, cancellation: end);
                await GameTask.Until(() => !Arrivals.IsUnderWay, end);

                // Meanwhile, the player may have done it without the lion.
                if (FindNext() is { Lesson.IsLearnt: false } next)
                    await Lead(next, end);
            }
        }
        finally
        {
            _isPlaying = false;
        }
    }

    private async Task Lead(Next next, CancellationToken end)
    {
        var (lesson, place, screen, element) = next;
        if (lesson.Place == 0)
        {
            if (!lesson.Tutorial.TestCondition())
            {
                Drop(lesson);
                return;
            }

            Reports.Begin(lesson.Tutorial.Type);
        }

        // After a detour, the lion explains the way anew.
        if (place < lesson.Place)
            lesson.Heard = "";

        var step = lesson.Tutorial.Steps[place];
        lesson.Watch();
        var isTapped = await IsTapped(lesson, step, screen, element, end);
        if (isTapped == null)
            LeaveAlone(lesson);
        else if (isTapped == true && (step.CountLeft == null || await IsLearnt(lesson, end)))
            Finish(lesson, place);
        else if (isTapped == true || !IsOpen(screen))
            (_left, lesson.Heard) = (screen, "");
    }

    /// <returns>False if the element disappears or another screen covers it; null if the player has tapped something else.</returns>
    private async Task<bool?> IsTapped(Lesson lesson, TutorialStep step, ViewController screen, RectTransform element, CancellationToken end)
    {
        using var guide = Overlay.Begin(isReported: false, canBeLeft: true);
        if (step.TextKey != lesson.Heard)
            guide.Say(step.TextKey);

        guide.Spare("battle");
        var tap = guide.Tap(element);
        await GameTask.Until(() => tap.IsCompleted || !IsOpen(screen) || !OverlayerView.CanBeTouched(element), end);
        return guide.IsLeft ? null : tap.IsCompleted && await tap;
    }

    /// <summary>Ends a tutorial that the player does not want. The trophy road's comes back another day, those for items only as reminders.</summary>
    private void LeaveAlone(Lesson lesson)
    {
        var type = lesson.Tutorial.Type;
        if (type == ConditionalTutorialType.PresentTrophyRoad)
            PlayerPreferences.SetReminderAppeared(type);
        else if (type is ConditionalTutorialType.FirstItem or ConditionalTutorialType.FirstWeaponAttribute)
            PlayerPreferences.SetReminderDisabled(type);

        Drop(lesson);
        Wireframe.ShowMessage("tutorial_another_time", ToastMessageType.Confirmation);
    }

    /// <returns>False if the server has refused the action, or has not answered in time.</returns>
    private static async Task<bool> IsLearnt(Lesson lesson, CancellationToken end)
    {
        var time = Runtime.Current.Time;
        var latest = time.UnscaledNow + SecondsToDo;
        await GameTask.Until(() => lesson.IsLearnt || time.UnscaledNow > latest, end);
        return lesson.IsLearnt;
    }

    private void Finish(Lesson lesson, int place)
    {
        var type = lesson.Tutorial.Type;
        Reports.FinishStep(type, place);
        lesson.Tutorial.Steps[place].Follow?.Invoke();
        lesson.Heard = lesson.Tutorial.Steps[place].TextKey;
        lesson.GoOn(place + 1);
        if (!lesson.IsOver)
            return;

        PlayerPreferences.SetReminderDisabled(type);
        Drop(lesson);
        Reports.End(type);
    }

    /// <summary>Removes a tutorial. If it was a reminder, the notices at home no longer wait for it.</summary>
    private void Drop(Lesson lesson)
    {
        _triggered.Remove(lesson);
        if (Session.ReminderType == lesson.Tutorial.Type)
            Session.ReminderType = ConditionalTutorialType.None;
    }

    /// <summary>Returns the next step that can start on the visible screen.</summary>
    private Next? FindNext()
    {
        if (_left != null && _left.ViewSceneObject is not { ActiveInHierarchy: true })
            _left = null;

        if (_triggered.Count == 0 || Foremost is not { } foremost)
            return null;

        foreach (var lesson in _triggered)
        {
            if (lesson.FindNext(foremost, _left) is { } next)
                return next;
        }

        return null;
    }

    private bool IsOpen(ViewController screen) => Foremost is { } foremost && foremost.Parts.Contains(screen);

    /// <summary>The topmost screen; null while the loading screen or a live-ops popup covers it.</summary>
    private ViewController? Foremost => Wireframe.CurrentLoadingViewController == null && Popups is not { IsShowing: true }
        ? Wireframe.CurrentViewController?.GetTopMostViewController() as ViewController
        : null;

    /// <summary>A tutorial that has been triggered, with its progress.</summary>
    private sealed class Lesson(Tutorial tutorial)
    {
        public Tutorial Tutorial => tutorial;

        /// <summary>How often the next action can still be done, now and when the guide began to lead there.</summary>
        private Derived<int>? _left;

        private int _leftBefore;

        /// <summary>Index of the next step.</summary>
        public int Place { get; private set; }

        /// <summary>Key of the lion's text for the last step, which he does not repeat.</summary>
        public string Heard { get; set; } = "";

        /// <summary>Index of the next step with an action. The steps before only lead there.</summary>
        public int Deed
        {
            get
            {
                var deed = Place;
                while (tutorial.Steps[deed].CountLeft == null)
                    deed++;

                return deed;
            }
        }

        /// <summary>Whether the player has done the action, perhaps in another way, or after the time for the server's answer.</summary>
        public bool IsLearnt => _left != null && _left.Value < _leftBefore;

        public void Watch() => _leftBefore = (_left ??= new Derived<int>(tutorial.Steps[Deed].CountLeft!)).Value;

        /// <summary>Whether all steps are done.</summary>
        public bool IsOver => Place == tutorial.Steps.Count;

        public void GoOn(int place)
        {
            var isNewDeed = place > Deed;
            Place = place;
            if (!isNewDeed)
                return;

            _left = null;
            if (IsOver)
                return;

            // Skips an action that the player has already done without the guide.
            Watch();
            if (_left!.Value == 0)
                GoOn(Deed + 1);
        }

        public Next? FindNext(ViewController foremost, ViewController? left)
        {
            // If the player has gone back to an earlier screen, the guide starts again from there.
            var start = Place;
            while (start > 0 && tutorial.Steps[start - 1].CountLeft == null)
                start--;

            for (var place = Deed; place >= start; place--)
            {
                var step = tutorial.Steps[place];
                var screen = foremost.Parts.FirstOrDefault(part => part.GetType() == step.Screen) as ViewController;
                if (screen != null && screen != left && step.Find(screen) is var element && OverlayerView.CanBeTouched(element) && IsInSight(element))
                    return new Next(this, place, screen, element);
            }

            return null;
        }

        /// <summary>Whether the element is completely visible. A list that hides it scrolls there first.</summary>
        private static bool IsInSight(RectTransform element)
        {
            var list = element.GetComponentInParent<List>();
            if (!list.Exists())
                return true;

            var isSeen = false;
            if (!list.Scroller.IsJumping)
                list.Reveal(element, RoomInList, () => isSeen = true);

            return isSeen;
        }
    }

    /// <summary>A step that can start now.</summary>
    private sealed record Next(Lesson Lesson, int Place, ViewController Screen, RectTransform Element);
}
