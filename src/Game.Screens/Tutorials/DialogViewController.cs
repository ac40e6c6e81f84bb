using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Platform.Texts;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>Somebody explains something in a balloon, until the player taps.</summary>
[Screen]
public sealed partial class DialogViewController : ViewControllerImplementation<DialogView>
{
    private Action? _tapped;

    /// <summary>Somebody wants to hear of taps. Else they mean what lies behind the balloon.</summary>
    [Bind] public partial bool TakesTaps { get; private set; }

    [Bind, TextKey] public partial string DialogKey { get; private set; } = "";

    /// <summary>Says something new; the balloon appears again for it.</summary>
    public void RefreshDialogText(string key)
    {
        ViewInstance.SceneObject.SetActive(false);
        ViewInstance.SceneObject.SetActive(true);
        DialogKey = key;
        SoundsManager.Play(SoundType.OnboardingBalloon, ViewInstance.SceneObject);
    }

    /// <inheritdoc cref="DialogView.IsAtTop"/>
    public void StandAtTop() => ViewInstance.IsAtTop = true;

    /// <summary>Lets somebody else hear, too, that the player has tapped.</summary>
    public void RefreshDialogCallback(Action callback)
    {
        _tapped += callback;
        TakesTaps = true;
    }

    /// <summary>Only who opened the balloon can close it.</summary>
    protected override void OnBackPressed()
    {
    }

    [Handler] private void Tap() => _tapped?.Invoke();

    [Sample] private static Action<DialogViewController> Sample() => static dialog => dialog.DialogKey = "tutorial_tip_red_zone";
}

/// <summary>The balloon with whoever speaks. It stands between the player's thumbs if there is room, and else at the top.</summary>
public sealed partial class DialogView : CanvasView
{
    [Dependency] private partial MatchLessons? Lessons { get; }

    /// <summary>What sticks and weapons leave free on a screen so wide is enough.</summary>
    private const float WidthWithRoom = 1700;

    private static readonly Vector2 PlaceBetweenThumbs = new(40, 172);
    private static readonly Vector2 PlaceAtTop = new(56, -30);

    [Part] private RectTransform _sheet = null!;

    /// <summary>What he speaks of lies below.</summary>
    public bool IsAtTop { get; set; }

    protected override void Update()
    {
        var isLow = !IsAtTop && RectTransform.Size.X >= WidthWithRoom;
        _sheet.AnchorMin = _sheet.AnchorMax = _sheet.Pivot = new Vector2(0.5f, isLow ? 0 : 1);
        _sheet.AnchoredPosition = isLow ? PlaceBetweenThumbs : PlaceAtTop;

        // Nobody reads two things at once.
        _sheet.SceneObject.SetActive(Lessons is not { IsAnswering: true });
    }
}
