using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Cameras;
using Game.Match.WorldHud;

namespace Game.Screens.Tutorials;

/// <summary>Where a pointer points, or a hand drags.</summary>
public enum PointerDirection
{
    Top = 0,
    Right = 1,
    Bottom = 2,
    Left = 3,
}

/// <summary>How a pointer stands or moves.</summary>
/// <param name="Distance">From the arrow to what it points at, or over which the hand drags, in units of the canvas.</param>
public sealed record PointerMotion(float Distance, PointerDirection Direction)
{
    /// <summary>The lion speaks from the upper left corner, where he would hide an arrow.</summary>
    public bool IsLionAbove { get; init; }

    /// <summary>The seconds of one drag; none for the usual time.</summary>
    public float? Duration { get; init; }

    /// <summary>Moves the pointer aside. What goes to both sides at once moves less than it says.</summary>
    public Vector2 Offset { get; init; }

    public bool LeftHand { get; init; } = true;

    /// <summary>What the hand takes along, the knob of a stick.</summary>
    public RectTransform? Knob { get; init; }
}

/// <summary>Keys that a player can learn, for those who have a keyboard and a mouse, or a controller.</summary>
public enum PointerKeys
{
    Walk,
    First,
    Second,
    Third,
    Heal,
}

/// <summary>Shows players what to do with something on the screen: a hand drags, an arrow stands beside it, or a ring asks for a tap.</summary>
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

    /// <summary>The clock and the counters along the upper edge.</summary>
    private const float TopBar = 110;

    /// <summary>How far arrows stay from the edges.</summary>
    private static readonly Vector2 EdgeLow = new(60, 60);
    private static readonly Vector2 EdgeHigh = new(60, TopBar + 40);

    /// <summary>Along the lower edge they keep to the room between the sticks, above the health and what the lion says there.</summary>
    private const float LeftControls = 560, RightControls = 700, ControlsHeight = 560, SpeechHeight = 350;

    /// <summary>What the lion says in the upper left corner, and the signs in the other one.</summary>
    private static readonly Vector2 LeftCorner = new(660, 260), RightCorner = new(190, 150);

    private const float ArrowLength = 150, ArrowWidth = 120;

    /// <summary>The player's animal with its name, seen from its feet.</summary>
    private static readonly Rect Player = new(-100, -40, 200, 250);

    /// <summary>An arrow comes from above, or else from where there is room.</summary>
    private static readonly PointerDirection[] Ways = [PointerDirection.Bottom, PointerDirection.Top, PointerDirection.Right, PointerDirection.Left];

    [Part] private RectTransform _images = null!;
    [Part] private RectTransform _leftHand = null!;
    [Part] private RectTransform _rightHand = null!;
    [Part] private RectTransform _arrow = null!;
    [Part] private RectTransform _ring = null!;
    [Part] private RectTransform _walkKeys = null!;
    [Part] private RectTransform _walkKey = null!;
    [Part] private RectTransform _mouse = null!;
    [Part] private RectTransform _key = null!;
    [Part] private Text _keyName = null!;
    [Field] private float _dragSeconds = 1;

    private Func<Vector2>? _followed;
    private EngineObject? _target;
    private Camera? _camera;
    private RectTransform? _knob;
    private PointerMotion? _arrowMotion;
    private Tween _motion;

    public bool IsShown { get; private set; } = true;

    /// <summary>What it follows can be seen, and no controls lie over it.</summary>
    public bool IsTargetInSight => _target.Exists() && TryFindPlace(out var place, out var screen) && FindRoom(place, screen) == place;

    /// <summary>Lays one over a screen, with which it goes.</summary>
    public static PointerView Create(SceneObject screen)
    {
        var pointer = Assets.Load<PointerView>()!.SceneObject.Instantiate(screen).GetComponent<PointerView>()!;
        pointer.SceneObject.SetActive(true);
        pointer.GetComponent<CanvasGroup>()!.Alpha = 0;
        return pointer;
    }

    public void Show() => SetShown(true);
    public void Hide() => SetShown(false);

    /// <summary>Stands on the far side of the target and points at it.</summary>
    public void AnimateArrowMove(PointerMotion motion)
    {
        ShowOnly(_arrow);
        _arrowMotion = motion;
        _images.AnchoredPosition = Apply(motion.Offset) - DirectionOf(motion.Direction) * motion.Distance;
        _images.LocalEulerAngles = new Vector3(0, 0, GetZRotationFromDirection(motion.Direction));
    }

    /// <summary>Drags from the target into the direction, again and again.</summary>
    public void AnimateDragMove(PointerMotion motion)
    {
        ShowOnly(motion.LeftHand ? _leftHand : _rightHand);
        _images.AnchoredPosition = Apply(motion.Offset);
        _knob = motion.Knob;
        _motion = _images.TweenAnchoredMove(_images.AnchoredPosition + DirectionOf(motion.Direction) * motion.Distance, motion.Duration ?? _dragSeconds).Ease(Ease.InOutSine).Loops(-1).For(this);
    }

    /// <summary>Asks for a tap.</summary>
    /// <param name="scale">How large the ring is for this target.</param>
    public void AnimatePointerClick(float scale)
    {
        ShowOnly(_ring);
        _ring.LocalScale = new Vector3(scale);
        _motion = _ring.TweenScale(scale * RingGrowth, RingSeconds).Ease(Ease.InOutSine).Loops(-1, LoopMode.Yoyo).For(this);
    }

    /// <summary>Presses keys, again and again.</summary>
    /// <param name="keys">Which ones.</param>
    /// <param name="offset">From the target to the keys.</param>
    /// <param name="isHeld">They stay down for a while.</param>
    public void AnimateKeys(PointerKeys keys, Vector2 offset, bool isHeld = false)
    {
        var (shown, pressed) = keys switch
        {
            _ when Input.IsGamepadUsed => (_key, _key),
            PointerKeys.Walk => (_walkKeys, _walkKey),
            PointerKeys.First => (_mouse, _mouse),
            _ => (_key, _key),
        };
        ShowOnly(shown);
        _images.AnchoredPosition = offset;
        _keyName.Value = Input.IsGamepadUsed
            ? keys switch { PointerKeys.Walk => "L", PointerKeys.First => "RT", PointerKeys.Second => "RB", PointerKeys.Third => "LB", _ => "X" }
            : keys switch { PointerKeys.Second => "2", PointerKeys.Third => "3", _ => "H" };
        pressed.LocalScale = Vector3.One;
        _motion = isHeld
            ? pressed.TweenScale(Pressed, SecondsToHold).Ease(Ease.OutExpo).Loops(-1).For(this)
            : pressed.TweenScale(Pressed, SecondsToPress).Ease(Ease.InOutSine).Loops(-1, LoopMode.Yoyo).For(this);
    }

    /// <summary>Stays on the middle of an element of any screen.</summary>
    public void FollowUIPosition(Transform element) => (_target, _followed) = (element, () =>
        CanvasPoints.ToScreen(element, element is RectTransform { Rect: var rect } ? element.TransformPoint(new Vector3(rect.Center, 0)) : element.Position));

    /// <summary>Stays over something in the world. An arrow shows the way to what cannot be seen.</summary>
    public void FollowWorldPosition(Transform thing, Camera worldCamera)
    {
        (_target, _camera) = (thing, worldCamera);
        _followed = () =>
        {
            var point = worldCamera.WorldToScreenPoint(thing.Position);
            return new Vector2(point.X, point.Y);
        };
    }

    /// <summary>Degrees by which something that points up is turned.</summary>
    public static float GetZRotationFromDirection(PointerDirection direction) => direction switch
    {
        PointerDirection.Right => -90,
        PointerDirection.Bottom => 180,
        PointerDirection.Left => 90,
        _ => 0,
    };

    /// <summary>Nobody sees it before it stands where it belongs.</summary>
    protected override void LateUpdate()
    {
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
        foreach (var part in (ReadOnlySpan<RectTransform>)[_leftHand, _rightHand, _arrow, _ring, _walkKeys, _mouse, _key])
            part.SceneObject.SetActive(part == look);

        (_images.AnchoredPosition, _images.LocalEulerAngles, _ring.LocalScale) = (Vector2.Zero, Vector3.Zero, Vector3.One);
    }

    /// <summary>Turns an arrow towards what lies beyond the edge, or behind the controls, where it would seem to mean them.</summary>
    private Vector2 KeepInSight(Vector2 place, Rect screen, PointerMotion motion)
    {
        var seen = FindRoom(place, screen);
        if (seen == place)
        {
            var free = screen.Max.Y - (motion.IsLionAbove && place.X < screen.Min.X + LeftCorner.X ? LeftCorner.Y : TopBar);
            var direction = motion.Direction == PointerDirection.Bottom ? Array.Find(Ways, way => HasRoom(AreaOf(place, way, motion.Distance), screen, free)) : motion.Direction;
            _images.AnchoredPosition = Apply(motion.Offset) - DirectionOf(direction) * motion.Distance;
            _images.LocalEulerAngles = new Vector3(0, 0, GetZRotationFromDirection(direction));
            return place;
        }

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

    /// <summary>Steps to the nearer side of what the player reads.</summary>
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

        LetGoOfKnob();
        GetComponent<CanvasGroup>()!.Alpha = 0;
    }
}
