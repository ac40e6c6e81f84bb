using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>The lion in a corner of the screen, and the balloon with what he says.</summary>
public sealed partial class TutorialContextualTipView : CanvasView
{
    private const float SecondsToPop = 0.25f;

    private static readonly Vector2 BalloonAside = new(196, -42);
    private static readonly Vector2 SizeAside = new(430, 124);

    [Part] private RectTransform _lion = null!;
    [Part] private RectTransform _face = null!;
    [Part] private RectTransform _balloon = null!;
    [Part] private Text _words = null!;
    [Part] private RectTransform _tail = null!;

    private Vector2 _lionPlace;
    private Vector2 _balloonPlace;

    /// <summary>The darkness that belongs to it lies beneath.</summary>
    protected override float StepAboveParent => 0.8f;

    /// <summary>Stands on the right of the screen, so much higher than usual.</summary>
    public void Setup(bool right, float yOffset)
    {
        var side = right ? -1 : 1;
        Put(_lion, _lionPlace);
        Put(_balloon, _balloonPlace);
        _lion.LocalScale = new Vector3(side, 1, 1);
        _tail.AnchorMin = _tail.AnchorMax = new Vector2(right ? 1 : 0, _tail.AnchorMin.Y);
        _tail.LocalEulerAngles = new Vector3(0, 0, right ? 90 : -90);

        void Put(RectTransform element, Vector2 place)
        {
            element.AnchorMin = element.AnchorMax = element.Pivot = new Vector2(right ? 1 : 0, 0);
            element.AnchoredPosition = new Vector2(place.X * side, place.Y + yOffset);
        }
    }

    /// <summary>Makes himself small where others have to see something: only his face is there, in the upper left corner.</summary>
    public void StandAside()
    {
        _lion.SceneObject.SetActive(false);
        _lion = _face;
        _lion.SceneObject.SetActive(true);
        _balloon.AnchorMin = _balloon.AnchorMax = _balloon.Pivot = new Vector2(0, 1);
        (_balloon.AnchoredPosition, _balloon.SizeDelta) = (BalloonAside, SizeAside);
    }

    /// <summary>Shows the text of a key; an empty one hides the balloon.</summary>
    public void Say(string key, bool isAnimated = true)
    {
        _balloon.SceneObject.SetActive(key.Length > 0);
        _words.Key = key;
        if (key.Length == 0 || !isAnimated)
            return;

        _balloon.LocalScale = new Vector3(0.5f);
        _balloon.TweenScale(1, SecondsToPop).Ease(Ease.OutBack).For(this);
        SoundsManager.Play(SoundType.OnboardingBalloon, SceneObject);
    }

    public void ShowLion(bool isShown)
    {
        if (_lion.SceneObject.ActiveSelf == isShown)
            return;

        _lion.SceneObject.SetActive(isShown);
        if (isShown)
            _lion.PunchAnchoredPosition(new Vector2(0, 40), SecondsToPop * 2, vibrations: 4).For(this);
    }

    protected override void Awake()
    {
        (_lionPlace, _balloonPlace) = (_lion.AnchoredPosition, _balloon.AnchoredPosition);
        Setup(right: false, yOffset: 0);
    }
}
