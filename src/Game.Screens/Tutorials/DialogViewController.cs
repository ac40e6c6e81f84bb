using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>A speech balloon with the lion, which stays until the player taps it or the caller closes it.</summary>
[Screen]
public sealed partial class DialogViewController : ViewControllerImplementation<DialogView>
{
    private Action? _tapped;

    /// <summary>Whether a callback waits for taps on the balloon. Otherwise taps go through to the screen behind it.</summary>
    [Bind] public partial bool TakesTaps { get; private set; }

    [Bind, TextKey] public partial string DialogKey { get; private set; } = "";

    /// <summary>Sets another text. The balloon appears again with its animation.</summary>
    public void RefreshDialogText(string key)
    {
        ViewInstance.SceneObject.SetActive(false);
        ViewInstance.SceneObject.SetActive(true);
        DialogKey = key;
        SoundsManager.Play(SoundType.OnboardingBalloon, ViewInstance.SceneObject);
    }

    /// <inheritdoc cref="DialogView.IsAtTop"/>
    public void StandAtTop() => ViewInstance.IsAtTop = true;

    /// <summary>Adds a callback for taps on the balloon.</summary>
    public void RefreshDialogCallback(Action callback)
    {
        _tapped += callback;
        TakesTaps = true;
    }

    /// <summary>Ignores the back key: only the caller closes the balloon.</summary>
    protected override void OnBackPressed()
    {
    }

    [Handler] private void Tap() => _tapped?.Invoke();

    [Sample] private static Action<DialogViewController> Sample() => static dialog => dialog.DialogKey = "tutorial_tip_red_zone";
}

/// <summary>The view of the balloon. It stands between the player's thumbs if there is room, and otherwise at the top.</summary>
public sealed partial class DialogView : CanvasView
{
    [Dependency] private partial MatchLessons? Lessons { get; }

    /// <summary>Width of the canvas from which there is room between the stick and the weapons, in design units.</summary>
    private const float WidthWithRoom = 1700;

    private static readonly Vector2 PlaceBetweenThumbs = new(40, 172);
    private static readonly Vector2 PlaceAtTop = new(56, -30);

    [Part] private RectTransform _sheet = null!;

    /// <summary>Keeps the balloon at the top, since it speaks of something below.</summary>
    public bool IsAtTop { get; set; }

    protected override void Update()
    {
        var isLow = !IsAtTop && RectTransform.Size.X >= WidthWithRoom;
        _sheet.AnchorMin = _sheet.AnchorMax = _sheet.Pivot = new Vector2(0.5f, isLow ? 0 : 1);
        _sheet.AnchoredPosition = isLow ? PlaceBetweenThumbs : PlaceAtTop;

        // The balloon hides while a lesson answers the player, who cannot read both at once.
        _sheet.SceneObject.SetActive(Lessons is not { IsAnswering: true });
    }
}
