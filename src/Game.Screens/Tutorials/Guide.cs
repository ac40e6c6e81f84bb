using System.Numerics;
using Engine.Ui;
using Game.Account.Tutorials;
using Game.Metagame;
using Game.Platform.Preferences;
using Game.Platform.Reporting;
using Game.Screens.Characters;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Guides the player on one screen. It ends with the screen, and calls after that do nothing.</summary>
public sealed partial class Guide : IDisposable
{
    [Dependency] private static partial GameAnalytics Analytics { get; }
    [Dependency] private static partial PlayerPreferencesVolatile Session { get; }
    [Dependency] private static partial EventSystem Events { get; }

    private readonly ViewController _screen;
    private readonly Action<Guide> _ended;
    private readonly OverlayerViewController _overlay = new();
    private readonly List<RectTransform> _spared = [];
    private readonly List<RectTransform> _room = [];
    private TutorialContextualTipViewController? _speaker;
    private TaskCompletionSource<bool>? _tap;

    /// <param name="ended">Called when the guide is over.</param>
    internal Guide(ViewController screen, Action<Guide> ended)
    {
        (_screen, _ended) = (screen, ended);
        _overlay.WhenGone += End;
        screen.AttachViewController(_overlay);
        View!.Showing += LetSpeakerMakeRoom;
        View.Missed += FollowElsewhere;
        Events.Clicking += Note;
    }

    /// <summary>Whether the guide waits for a certain tap. Not while another screen lies on top, which then gets the back key.</summary>
    internal bool IsLeading => View is var view && view.Exists() && view.IsBlocking && _screen.GetTopMostViewController() == _screen;

    internal bool IsSpeaking => _speaker != null && View.Exists();

    /// <summary>Sends a tutorial step to analytics with each element that the guide points at. Off for callers that send their own events.</summary>
    internal bool IsReported { private get; init; } = true;

    /// <summary>Whether a tap on another button ends the guide and works as usual. Otherwise such taps only make the lion hop.</summary>
    internal bool CanBeLeft { private get; init; }

    /// <summary>Whether the player has tapped another button instead.</summary>
    internal bool IsLeft { get; private set; }

    private OverlayerView? View => _overlay.View() as OverlayerView;

    /// <summary>Darkens the screen except for the given elements, and only they can be touched. Without elements, nothing can.</summary>
    public void Show(params ReadOnlySpan<GuidePlace> places)
    {
        if (View is var view && view.Exists())
            view.Lift(places);
    }

    /// <summary>Highlights further elements.</summary>
    public void Add(params ReadOnlySpan<GuidePlace> places)
    {
        if (View is var view && view.Exists())
            view.Add(places);
    }

    /// <summary>Removes the darkness, so that everything can be touched. The lion's text stays.</summary>
    public void Clear()
    {
        if (View is var view && view.Exists())
            view.Clear();
    }

    /// <summary>Points a hand at an element.</summary>
    public void Point(GuidePlace place, Vector2 offset = default, bool isLeftHand = false)
    {
        var view = View;
        if (!view.Exists())
            return;

        view.Point(place, offset, isLeftHand);
        if (IsReported && Session.ReminderType != ConditionalTutorialType.None)
            Analytics.Send(new TutorialStepDone(PlayerPreferences.OnboardingInteractionId(), $"{Session.ReminderType}", ++Session.ConditionalTutorialStep, (float)Runtime.Current.Time.RealNow));
    }

    /// <summary>Shows the lion with a text. An empty key removes him.</summary>
    public void Say(string key)
    {
        if (key.Length == 0 || !View.Exists())
        {
            Dismiss(_speaker);
            _speaker = null;
            return;
        }

        if (_speaker == null)
        {
            _speaker = new TutorialContextualTipViewController();
            _screen.AttachViewController(_speaker);
            if (_screen.ViewSceneObject is var shown && shown.Exists() && shown.GetComponent<PopupView>().Exists())
                _speaker.StandAside();
        }

        _speaker.Say(key);
    }

    /// <summary>Keeps the lion away from another element that the player may want to tap.</summary>
    public void Spare(string id)
    {
        if (GuidePlace.FindOn(_screen, id) is var element && element.Exists())
            _spared.Add(element);
    }

    /// <summary>Points at an element, which alone can be touched, and waits for the player's tap.</summary>
    /// <returns>False if the screen or the guide has ended before.</returns>
    public Task<bool> Tap(GuidePlace place, Vector2 offset = default, bool isLeftHand = false)
    {
        _tap?.TrySetResult(false);
        _tap = new TaskCompletionSource<bool>(TaskCreationOptions.RunContinuationsAsynchronously);
        if (!View.Exists())
            return Task.FromResult(false);

        Show(place);
        Point(place, offset, isLeftHand);
        return _tap.Task;
    }

    public void Dispose()
    {
        Clear();
        Dismiss(_speaker);
        Dismiss(_overlay);
        _speaker = null;
        End();
    }

    private void LetSpeakerMakeRoom(IReadOnlyList<RectTransform> elements)
    {
        if (_speaker?.ViewSceneObject.Exists() != true)
            return;

        _room.Clear();
        _room.AddRange(elements);
        _room.AddRange(_spared);
        _speaker.KeepClearOf(_room);
    }

    /// <summary>Handles a tap or a swipe beside the highlighted elements: passes a tap on to the button there, if the player may leave the guide.</summary>
    private void FollowElsewhere(PointerEvent pointer)
    {
        var hits = new List<PointerHit>();
        Events.FindAll(pointer.Position, hits);
        var control = hits.Select(static hit => EventCalls.FindHandler<IPointerClickHandler>(hit.SceneObject)).FirstOrDefault(found => found != View!.SceneObject);
        if (!CanBeLeft || pointer.IsSwipe || !control.Exists() || control.GetComponent<Selectable>() is not { IsInteractable: true })
        {
            _speaker?.Hop();
            return;
        }

        IsLeft = true;
        Clear();
        _tap?.TrySetResult(false);
        Events.PassClick(control, pointer);
    }

    private void Dismiss(IViewController? part)
    {
        if (part?.ViewSceneObject is var view && view.Exists())
            _screen.DetachViewController(part!, static left => left.Destroy());
    }

    private void End()
    {
        Events.Clicking -= Note;
        _tap?.TrySetResult(false);
        _ended(this);
    }

    private void Note(SceneObject tapped)
    {
        var view = View;
        if (_tap == null || !view.Exists() || !view.IsLifted(tapped))
            return;

        view.Clear();
        _tap.TrySetResult(true);
    }
}

/// <summary>The layer that darkens a screen during a guide.</summary>
[Screen]
public sealed class OverlayerViewController : ViewControllerImplementation<OverlayerView>;

/// <summary>The lion, who explains things to new players.</summary>
[Screen]
public sealed partial class TutorialContextualTipViewController : ViewControllerImplementation<TutorialContextualTipView>
{
    [Dependency] private partial MetagameCacheCollection? Caches { get; }

    /// <summary>The lion's text, which may contain the name of the player's animal.</summary>
    [Bind] public string Words => TextKey.Length > 0 ? Localize(TextKey, Animal) : "";

    [Bind] private partial string TextKey { get; set; } = "";

    private string Animal => Caches is { InventoryCache.SelectedCharId: { Length: > 0 } animal } ? new ShownCharacter(animal).Noun : "";

    /// <inheritdoc cref="TutorialContextualTipView.KeepClearOf"/>
    public void KeepClearOf(IReadOnlyList<RectTransform> elements) => ViewInstance.KeepClearOf(elements);

    /// <inheritdoc cref="TutorialContextualTipView.StandAside"/>
    public void StandAside() => ViewInstance.StandAside();

    /// <inheritdoc cref="TutorialContextualTipView.Hop"/>
    public void Hop() => ViewInstance.Hop();

    /// <summary>Sets the key of the text. An empty one hides the balloon.</summary>
    public void Say(string key, bool isAnimated = true)
    {
        TextKey = key;
        ViewInstance.ShowBalloon(key.Length > 0, isAnimated);
    }

    /// <inheritdoc cref="TutorialContextualTipView.ShowLion"/>
    public void ShowLion(bool isShown) => ViewInstance.ShowLion(isShown);

    [Sample] private static Action<TutorialContextualTipViewController> Sample() => static lion => lion.Say("tutorial_tip_start");
}
