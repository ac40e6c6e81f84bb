using System.Numerics;
using Engine.Ui;
using Game.Platform.Sound;
using Game.Screens.Navigation;

namespace Game.Screens.Tutorials;

/// <summary>The lion in a corner of the screen, with his text in a balloon.</summary>
public sealed partial class TutorialContextualTipView : CanvasView
{
    private const float SecondsToPop = 0.25f;

    /// <summary>The largest distance by which the lion can stand higher than usual, and the steps in which places are tried. In design units.</summary>
    private const float MostHeight = 720, HeightStep = 60;

    /// <summary>The distance that he keeps from highlighted elements, and the empty margin inside his picture. In design units.</summary>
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

    /// <summary>Camera depth above the darkness of the guide.</summary>
    protected override float StepAboveParent => 0.8f;

    /// <summary>Shows only the lion's face, small in the upper left corner, where he would cover too much.</summary>
    public void StandAside()
    {
        _isAside = true;
        _lion.SceneObject.SetActive(false);
        _lion = _face;
        _lion.SceneObject.SetActive(true);
        _balloon.AnchorMin = _balloon.AnchorMax = _balloon.Pivot = new Vector2(0, 1);
        (_balloon.AnchoredPosition, _balloon.SizeDelta) = (BalloonAside, SizeAside);
    }

    /// <summary>Moves the lion and his balloon if they cover one of these elements, which may belong to any screen.</summary>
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
        for (var height = 0f; height <= MostHeight && best.Hidden > 0; height += HeightStep)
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

    /// <summary>Lets the lion hop, to draw attention to his text.</summary>
    public void Hop()
    {
        // A hop ends where it began. Starting another one in the air would leave him there.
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

    /// <summary>Puts the lion to one side of the screen, higher than usual by the given design units.</summary>
    private void Stand(bool isRight, float height)
    {
        (_isRight, _height) = (isRight, height);
        var side = isRight ? -1 : 1;
        Put(_lion, _lionPlace);
        Put(_balloon, _balloonPlace);

        // Mirroring turns the picture around its pivot, so that its position has to change.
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

    /// <summary>Rates how much the lion would cover at a place. Covering a whole button counts more than the edge of a large element.</summary>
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
