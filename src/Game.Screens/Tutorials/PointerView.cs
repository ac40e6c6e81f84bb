using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Cameras;
using Game.Match.WorldHud;
using Game.Screens.Hud;

namespace Game.Screens.Tutorials;

/// <summary>The direction of an arrow or a drag.</summary>
public enum PointerDirection
{
    Top = 0,
    Right = 1,
    Bottom = 2,
    Left = 3,
}

/// <summary>The pose or movement of a pointer.</summary>
/// <param name="Distance">The distance between arrow and target, or the length of the drag, in design units.</param>
public sealed record PointerMotion(float Distance, PointerDirection Direction)
{
    /// <summary>Whether the lion speaks in the upper left corner, so that arrows avoid it.</summary>
    public bool IsLionAbove { get; init; }

    /// <summary>Seconds of one drag; null for the default.</summary>
    public float? Duration { get; init; }

    /// <summary>Moves the pointer aside, in design units. An offset along both axes is reduced.</summary>
    public Vector2 Offset { get; init; }

    public bool LeftHand { get; init; } = true;

    /// <summary>An element that the hand drags along, such as the knob of a stick.</summary>
    public RectTransform? Knob { get; init; }
}

/// <summary>Shows players how to use an element: a hand drags it, an arrow points at it, or a ring asks for a tap.</summary>
public sealed partial class PointerView : UiBehaviour
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial PictureCover Cover { get; }

    private const float RingSeconds = 0.5f;
    private const float RingGrowth = 1.15f;
    private const float SecondsToPress = 0.35f;
    private const float SecondsToHold = 1.3f;
    private const float Pressed = 0.8f;

    /// <summary>How far the knob of a gamepad's stick moves, in design units.</summary>
    private const float StickWay = 34;

    /// <summary>Height of the bar with the clock and counters at the upper edge, in design units.</summary>
    private const float TopBar = 110;

    /// <summary>Distances that arrows keep from the edges, in design units.</summary>
    private static readonly Vector2 EdgeLow = new(60, 60);
    private static readonly Vector2 EdgeHigh = new(60, TopBar + 40);

    /// <summary>Sizes of the controls in the lower corners, and of the health and text between them, which arrows avoid. In design units.</summary>
    private const float LeftControls = 560, RightControls = 700, ControlsHeight = 560, SpeechHeight = 350;

    /// <summary>Sizes of the lion's text in the upper left corner and of the icons in the right one, in design units.</summary>
    private static readonly Vector2 LeftCorner = new(660, 260), RightCorner = new(190, 150);

    private const float ArrowLength = 150, ArrowWidth = 120;

    /// <summary>The area of the player's animal with its name, relative to its feet, in design units.</summary>
    private static readonly Rect Player = new(-100, -40, 200, 250);

    /// <summary>The arrow's directions in the order in which they are tried: first from above.</summary>
    private static readonly PointerDirection[] Ways = [PointerDirection.Bottom, PointerDirection.Top, PointerDirection.Right, PointerDirection.Left];

    [Part] private RectTransform _images = null!;
    [Part] private RectTransform _leftHand = null!;
    [Part] private RectTransform _rightHand = null!;
    [Part] private RectTransform _arrow = null!;
    [Part] private RectTransform _ring = null!;
    [Part] private RectTransform _walkKeys = null!;
    [Part] private RectTransform _walkKey = null!;
    [Part] private RectTransform _walkStick = null!;
    [Part] private RectTransform _walkKnob = null!;
    [Part] private RectTransform _key = null!;
    [Part] private ControlSign _sign = null!;
    [Field] private float _dragSeconds = 1;

    private Func<Vector2>? _followed;
    private EngineObject? _target;
    private Camera? _camera;
    private RectTransform? _knob;
    private PointerMotion? _arrowMotion;
    private Rect _arrowArea;
    private Tween _motion;
    private Action? _explanation;
    private (bool IsTouchUsed, bool IsGamepadUsed) _explainedFor;

    public bool IsShown { get; private set; } = true;

    /// <summary>Whether the target is in the picture, and no controls cover it.</summary>
    public bool IsTargetInSight => _target.Exists() && TryFindPlace(out var place, out var screen) && FindRoom(place, screen) == place;

    private (bool IsTouchUsed, bool IsGamepadUsed) Devices => (Input.IsTouchUsed, Input.IsGamepadUsed);

    /// <summary>Creates a pointer over a screen. It is destroyed with the screen.</summary>
    public static PointerView Create(SceneObject screen)
    {
        var pointer = Assets.Load<PointerView>()!.SceneObject.Instantiate(screen).GetComponent<PointerView>()!;
        pointer.SceneObject.SetActive(true);
        pointer.GetComponent<CanvasGroup>()!.Alpha = 0;
        return pointer;
    }

    /// <summary>Whether the arrows of both pointers would lie on each other.</summary>
    public bool Overlaps(PointerView other) => _arrowArea.Overlaps(other._arrowArea);

    public void Show() => SetShown(true);
    public void Hide() => SetShown(false);

    /// <summary>Shows how to use something with the device in the player's hands, and again whenever that changes.</summary>
    /// <param name="explanation">Calls the methods of this pointer.</param>
    public void Explain(Action explanation)
    {
        Show();
        (_explanation, _explainedFor) = (explanation, Devices);
        explanation();
    }

    /// <summary>Shows an arrow that points at the target.</summary>
    public void AnimateArrowMove(PointerMotion motion)
    {
        ShowOnly(_arrow);
        _arrowMotion = motion;
        _images.AnchoredPosition = Apply(motion.Offset) - DirectionOf(motion.Direction) * motion.Distance;
        _images.LocalEulerAngles = new Vector3(0, 0, GetZRotationFromDirection(motion.Direction));
        Place();
    }

    /// <summary>Shows a hand that drags from the target into a direction, again and again.</summary>
    public void AnimateDragMove(PointerMotion motion)
    {
        ShowOnly(motion.LeftHand ? _leftHand : _rightHand);
        _images.AnchoredPosition = Apply(motion.Offset);
        _knob = motion.Knob;
        _motion = _images.TweenAnchoredMove(_images.AnchoredPosition + DirectionOf(motion.Direction) * motion.Distance, motion.Duration ?? _dragSeconds).Ease(Ease.InOutSine).Loops(-1).For(this);
    }

    /// <summary>Shows a ring that asks for a tap.</summary>
    /// <param name="scale">The size of the ring for this target.</param>
    public void AnimatePointerClick(float scale)
    {
        ShowOnly(_ring);
        _ring.LocalScale = new Vector3(scale);
        _motion = _ring.TweenScale(scale * RingGrowth, RingSeconds).Ease(Ease.InOutSine).Loops(-1, LoopMode.Yoyo).For(this);
    }

    /// <summary>Shows the keys, button or stick of a control, which are used again and again.</summary>
    /// <param name="control">The control.</param>
    /// <param name="offset">The position relative to the target, in design units.</param>
    /// <param name="isHeld">Whether the key is held down for a while.</param>
    public void AnimateKeys(ControlBinding control, Vector2 offset, bool isHeld = false)
    {
        if (control.IsForWalking && Input.IsGamepadUsed)
        {
            ShowOnly(_walkStick);
            _images.AnchoredPosition = offset;
            _walkKnob.AnchoredPosition = Vector2.Zero;
            _motion = _walkKnob.TweenAnchoredMove(new Vector2(0, StickWay), SecondsToPress).Ease(Ease.InOutSine).Loops(-1, LoopMode.Yoyo).For(this);
            return;
        }

        var (shown, pressed) = control.IsForWalking ? (_walkKeys, _walkKey) : (_key, _key);
        ShowOnly(shown);
        _images.AnchoredPosition = offset;
        _sign.Control = control;
        pressed.LocalScale = Vector3.One;
        _motion = isHeld
            ? pressed.TweenScale(Pressed, SecondsToHold).Ease(Ease.OutExpo).Loops(-1).For(this)
            : pressed.TweenScale(Pressed, SecondsToPress).Ease(Ease.InOutSine).Loops(-1, LoopMode.Yoyo).For(this);
    }

    /// <summary>Keeps the pointer on the middle of an element, which may belong to any screen.</summary>
    public void FollowUIPosition(Transform element) => (_target, _followed) = (element, () =>
        CanvasPoints.ToScreen(element, element is RectTransform { Rect: var rect } ? element.TransformPoint(new Vector3(rect.Center, 0)) : element.Position));

    /// <summary>Keeps the pointer over an object in the world. If that is out of the picture, an arrow shows the way.</summary>
    public void FollowWorldPosition(Transform thing, Camera worldCamera)
    {
        (_target, _camera) = (thing, worldCamera);
        _followed = () =>
        {
            var point = worldCamera.WorldToScreenPoint(thing.Position);
            return new Vector2(point.X, point.Y);
        };
    }

    /// <summary>Returns the angle in degrees that turns an upright picture into the direction.</summary>
    public static float GetZRotationFromDirection(PointerDirection direction) => direction switch
    {
        PointerDirection.Right => -90,
        PointerDirection.Bottom => 180,
        PointerDirection.Left => 90,
        _ => 0,
    };

    /// <summary>Moves the pointer. It becomes visible only once it is in its place.</summary>
    protected override void LateUpdate()
    {
        if (_explanation != null && _explainedFor != Devices)
            Explain(_explanation);

        Place();
        GetComponent<CanvasGroup>()!.Alpha = IsShown ? 1 : 0;
    }

    private void Place()
    {
        if (_knob.Exists())
            _knob.AnchoredPosition = _knob.AnchoredPosition with { Y = _images.AnchoredPosition.Y };

        if (_followed == null)
            return;

        if (!_target.Exists())
        {
            _followed = null;
            Hide();
            return;
        }

        if (!TryFindPlace(out var place, out var screen))
            return;

        if (_arrowMotion is { } motion)
            place = KeepInSight(place, screen, motion);

        RectTransform.LocalPosition = new Vector3(place, RectTransform.LocalPosition.Z);
    }

    private bool TryFindPlace(out Vector2 place, out Rect screen)
    {
        (place, screen) = (default, default);
        if (_followed == null || Transform.Parent is not RectTransform parent)
            return false;

        screen = parent.Rect;
        return CanvasPoints.TryFindLocal(parent, _followed(), out place);
    }

    private static Vector2 DirectionOf(PointerDirection direction) => direction switch
    {
        PointerDirection.Right => Vector2.UnitX,
        PointerDirection.Bottom => -Vector2.UnitY,
        PointerDirection.Left => -Vector2.UnitX,
        _ => Vector2.UnitY,
    };

    private static Vector2 Apply(Vector2 offset) => offset.Length() is > 0.00001f and var length ? offset * offset / length : Vector2.Zero;

    private void ShowOnly(RectTransform look)
    {
        _motion.Kill();
        LetGoOfKnob();
        _arrowMotion = null;
        foreach (var part in (ReadOnlySpan<RectTransform>)[_leftHand, _rightHand, _arrow, _ring, _walkKeys, _walkStick, _key])
            part.SceneObject.SetActive(part == look);

        (_images.AnchoredPosition, _images.LocalEulerAngles, _ring.LocalScale) = (Vector2.Zero, Vector3.Zero, Vector3.One);
    }

    /// <summary>Keeps an arrow in the visible area. A target beyond the edge or behind controls gets an arrow towards it instead of one over it.</summary>
    private Vector2 KeepInSight(Vector2 place, Rect screen, PointerMotion motion)
    {
        var seen = FindRoom(place, screen);
        if (seen == place)
        {
            var free = screen.Max.Y - (motion.IsLionAbove && place.X < screen.Min.X + LeftCorner.X ? LeftCorner.Y : TopBar);
            var direction = motion.Direction == PointerDirection.Bottom ? Array.Find(Ways, way => HasRoom(AreaOf(place, way, motion.Distance), screen, free)) : motion.Direction;
            _images.AnchoredPosition = Apply(motion.Offset) - DirectionOf(direction) * motion.Distance;
            _images.LocalEulerAngles = new Vector3(0, 0, GetZRotationFromDirection(direction));
            _arrowArea = AreaOf(place, direction, motion.Distance);
            return place;
        }

        _arrowArea = new Rect(seen - new Vector2(ArrowLength / 2), new Vector2(ArrowLength));
        var way = place - seen;
        _images.AnchoredPosition = Vector2.Zero;
        _images.LocalEulerAngles = new Vector3(0, 0, MathF.Atan2(-way.X, way.Y) * (180 / MathF.PI));
        return seen;
    }

    private static Rect AreaOf(Vector2 place, PointerDirection way, float distance)
    {
        var size = way is PointerDirection.Left or PointerDirection.Right ? new Vector2(ArrowLength, ArrowWidth) : new Vector2(ArrowWidth, ArrowLength);
        return new Rect(place - DirectionOf(way) * (distance + ArrowLength / 2) - size / 2, size);
    }

    private bool HasRoom(Rect arrow, Rect screen, float free) =>
        arrow.Max.Y <= free && !Cover.Hides(new Rect((arrow.Min - screen.Min) / screen.Size, arrow.Size / screen.Size)) && !HidesPlayer(arrow);

    private bool HidesPlayer(Rect arrow)
    {
        if (!_camera.Exists() || !_camera.TryGetComponent<GameplayCameraController>(out var sight) || !sight.MainPlayerTransform.Exists())
            return false;

        var feet = _camera.WorldToScreenPoint(sight.PlayerPosition);
        return CanvasPoints.TryFindLocal((RectTransform)Transform.Parent!, new Vector2(feet.X, feet.Y), out var place) && arrow.Overlaps(new Rect(place + Player.Min, Player.Size));
    }

    private Vector2 FindRoom(Vector2 place, Rect screen)
    {
        place = LeavePanels(Vector2.Clamp(place, screen.Min + EdgeLow, screen.Max - EdgeHigh), screen);
        if (place.Y <= screen.Min.Y + ControlsHeight)
            return new Vector2(Math.Clamp(place.X, screen.Min.X + LeftControls, screen.Max.X - RightControls), MathF.Max(place.Y, screen.Min.Y + SpeechHeight));

        if (_arrowMotion is { IsLionAbove: true } && place.X < screen.Min.X + LeftCorner.X)
            return place with { Y = MathF.Min(place.Y, screen.Max.Y - LeftCorner.Y) };

        return place.Y > screen.Max.Y - RightCorner.Y ? place with { X = MathF.Min(place.X, screen.Max.X - RightCorner.X) } : place;
    }

    /// <summary>Moves the arrow out of areas with text, to their nearer side.</summary>
    private Vector2 LeavePanels(Vector2 place, Rect screen)
    {
        foreach (var area in Cover.Areas)
        {
            var (low, high) = (screen.Min + area.Min * screen.Size - new Vector2(ArrowWidth / 2), screen.Min + area.Max * screen.Size + new Vector2(ArrowWidth / 2));
            if (place.X > low.X && place.X < high.X && place.Y > low.Y && place.Y < high.Y)
                place.X = low.X > screen.Min.X && place.X - low.X < high.X - place.X ? low.X : high.X;
        }

        return place;
    }

    private void LetGoOfKnob()
    {
        if (_knob.Exists())
            _knob.AnchoredPosition = Vector2.Zero;

        _knob = null;
    }

    private void SetShown(bool isShown)
    {
        IsShown = isShown;
        if (isShown)
            return;

        _explanation = null;
        LetGoOfKnob();
        GetComponent<CanvasGroup>()!.Alpha = 0;
    }
}
