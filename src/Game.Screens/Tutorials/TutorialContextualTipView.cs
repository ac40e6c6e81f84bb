using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>The lion in a corner of the screen, and the balloon with what he says.</summary>
public sealed partial class TutorialContextualTipView : CanvasView
{
    private const float SecondsToPop = 0.25f;

    /// <summary>How much higher he can stand than usual, and how much at a time.</summary>
    private const float Highest = 720, Step = 60;

    /// <summary>The room that he leaves around what he talks about, and the air beside him in his picture.</summary>
    private const float Room = 24, Air = 75;

    private static readonly Vector2 BalloonAside = new(196, -42);
    private static readonly Vector2 SizeAside = new(430, 124);

    [Part] private RectTransform _lion = null!;
    [Part] private RectTransform _face = null!;
    [Part] private RectTransform _balloon = null!;
    [Part] private RectTransform _tail = null!;

    private readonly List<Rect> _taken = [];
    private Vector2 _lionPlace;
    private Vector2 _balloonPlace;
    private bool _isRight;
    private bool _isAside;
    private float _height;
    private double _hopsUntil;

    /// <summary>The darkness that belongs to it lies beneath.</summary>
    protected override float StepAboveParent => 0.8f;

    /// <summary>Makes himself small where others have to see something: only his face is there, in the upper left corner.</summary>
    public void StandAside()
    {
        _isAside = true;
        _lion.SceneObject.SetActive(false);
        _lion = _face;
        _lion.SceneObject.SetActive(true);
        _balloon.AnchorMin = _balloon.AnchorMax = _balloon.Pivot = new Vector2(0, 1);
        (_balloon.AnchoredPosition, _balloon.SizeDelta) = (BalloonAside, SizeAside);
    }

    /// <summary>Goes to where neither he nor his balloon hides any of these elements, of whatever screens, if he does so now.</summary>
    public void KeepClearOf(IReadOnlyList<RectTransform> elements)
    {
        if (_isAside)
            return;

        _taken.Clear();
        foreach (var element in elements)
            _taken.Add(FindRect(element));

        if (GetHidden(_isRight, _height) == 0)
            return;

        var best = (IsRight: _isRight, Height: _height, Hidden: float.MaxValue);
        for (var height = 0f; height <= Highest && best.Hidden > 0; height += Step)
        {
            foreach (var isRight in (ReadOnlySpan<bool>)[_isRight, !_isRight])
            {
                var hidden = GetHidden(isRight, height);
                if (hidden < best.Hidden)
                    best = (isRight, height, hidden);
            }
        }

        Stand(best.IsRight, best.Height);
    }

    /// <summary>Shows the balloon, or hides it.</summary>
    public void ShowBalloon(bool isShown, bool isAnimated)
    {
        _balloon.SceneObject.SetActive(isShown);
        if (!isShown || !isAnimated)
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

    /// <summary>Draws eyes to what he says.</summary>
    public void Hop()
    {
        // A hop ends where it has begun, which must not be in the air.
        var now = Runtime.Current.Time.Now;
        if (now < _hopsUntil)
            return;

        _hopsUntil = now + SecondsToPop * 2.5;
        _lion.PunchAnchoredPosition(new Vector2(0, 40), SecondsToPop * 2, vibrations: 4).For(this);
        _balloon.PunchScale(new Vector3(0.08f), SecondsToPop * 2, vibrations: 4).For(this);
    }

    protected override void Awake()
    {
        (_lionPlace, _balloonPlace) = (_lion.AnchoredPosition, _balloon.AnchoredPosition);
        Stand(isRight: false, height: 0);
    }

    /// <summary>Stands on one side of the screen, so much higher than usual.</summary>
    private void Stand(bool isRight, float height)
    {
        (_isRight, _height) = (isRight, height);
        var side = isRight ? -1 : 1;
        Put(_lion, _lionPlace);
        Put(_balloon, _balloonPlace);

        // What is mirrored lies on the other side of its pivot.
        _lion.Pivot = Vector2.Zero;
        _lion.LocalScale = new Vector3(side, 1, 1);
        _tail.AnchorMin = _tail.AnchorMax = new Vector2(isRight ? 1 : 0, _tail.AnchorMin.Y);
        _tail.AnchoredPosition = _tail.AnchoredPosition with { X = MathF.Abs(_tail.AnchoredPosition.X) * side };
        _tail.LocalEulerAngles = new Vector3(0, 0, isRight ? 90 : -90);

        void Put(RectTransform element, Vector2 place)
        {
            element.AnchorMin = element.AnchorMax = element.Pivot = new Vector2(isRight ? 1 : 0, 0);
            element.AnchoredPosition = new Vector2(place.X * side, place.Y + height);
        }
    }

    /// <summary>How much he would hide if he stood there: a whole button is worse than the rim of something large.</summary>
    private float GetHidden(bool isRight, float height)
    {
        return Cover(_lionPlace + new Vector2(Air, 0), _lion.SizeDelta - new Vector2(Air * 2, 0)) + Cover(_balloonPlace, _balloon.SizeDelta);

        float Cover(Vector2 place, Vector2 size)
        {
            var screen = RectTransform.Rect;
            var low = screen.Min + new Vector2(isRight ? screen.Width - place.X - size.X : place.X, place.Y + height);
            var hidden = 0f;
            foreach (var taken in _taken)
            {
                var common = new Rect(low, size).Intersect(taken);
                hidden += common.Width * common.Height / (taken.Width * taken.Height);
            }

            return hidden;
        }
    }

    private Rect FindRect(RectTransform element)
    {
        return Rect.FromMinMax(Find(element.Rect.Min), Find(element.Rect.Max)).Expand(Room);

        Vector2 Find(Vector2 corner) =>
            CanvasPoints.TryFindLocal(RectTransform, CanvasPoints.ToScreen(element, element.TransformPoint(new Vector3(corner, 0))), out var point) ? point : default;
    }
}
