using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>The side of the target on which the tooltip shows.</summary>
public enum AnchorType
{
    Bottom,
    Top,
    Left,
    Right,
    RightTop,
}

/// <summary>A tooltip beside an element. It closes after some seconds, or when the player taps elsewhere.</summary>
public sealed partial class TooltipView : UiBehaviour, IOpened
{
    [Dependency] private static partial AssetDatabase Assets { get; }
    [Dependency] private static partial EventSystem Events { get; }
    [Dependency] private static partial InputState Input { get; }
    [Dependency] private static partial Screen Screen { get; }

    private const string Explanation = "Explanation";
    private const float AutoCloseSeconds = 5;
    private const float SecondsPerLine = 1;
    private const float MinRange = 0.15f;
    private const float MaxRange = 0.85f;

    /// <summary>The distance between a tooltip and the edge of the screen, in design units.</summary>
    private const float Edge = 12;

    /// <summary>Seconds within which all elements have found their places after the window has changed.</summary>
    private const float SecondsToSettle = 0.5f;

    [Part] private RectTransform _balloon = null!;
    [Part] private RectTransform _arrow = null!;
    [Part] private RectTransform _content = null!;
    [Part] private SceneObject? _overlay;
    [Field] private float _gap = 26;
    [Field] private Vector2 _margin = new(70, 50);

    private AnchorType _anchorType = AnchorType.Top;

    /// <summary>The side that the caller has asked for.</summary>
    private AnchorType _wantedType = AnchorType.Top;

    /// <summary>Scale of the balloon, which is larger in square and upright windows, as popups are.</summary>
    private float _scale = 1;

    /// <summary>Grows from 0 to 1 while the balloon appears.</summary>
    private float _appearance;

    private Tween _appearing;
    private bool _fitsContent;

    /// <summary>
    /// Whether the tooltip explains an element. A press beside it then closes it, and takes effect as always: players can scroll on, or go from
    /// one tooltip to the next. Other tooltips cover the screen.
    /// </summary>
    private bool _isExplanation;

    private RectTransform? _explained;

    /// <summary>The element beside which the tooltip shows, and stays when the window changes. Null for other positions.</summary>
    private RectTransform? _target;

    /// <summary>The size of the window in the last frame, in design units.</summary>
    private Vector2 _window;

    /// <summary>Seconds for which the tooltip still follows its target.</summary>
    private float _settling;

    /// <summary>The explained element's place in the last frame; null before the first one.</summary>
    private Vector3? _place;

    /// <summary>The instance id of the element whose click has opened the tooltip.</summary>
    private int _openerId;

    /// <summary>The number of the press that has closed the tooltip. Null if something else has, or its click is over.</summary>
    private int? _closingPress;

    private Routine _closing;
    private bool _closesByItself;

    /// <summary>The position of the arrow along the balloon's edge, from 0 to 1.</summary>
    [Field] public partial float ArrowPosition { get; set; } = 0.5f;

    /// <summary>Runs when the player taps outside of the tooltip.</summary>
    public Action? ClickOverlayCallback { get; set; }

    public Action? HideCallback { get; set; }

    public bool Showing => SceneObject.ActiveInHierarchy;

    /// <summary>The back key closes a tooltip that players use, such as a menu. It leaves the screen of those that only say something.</summary>
    bool IOpened.IsOpen => Showing && !_closesByItself;

    void IOpened.Close() => Hide();

    /// <summary>Returns the balloon, for callers that keep it inside the screen themselves.</summary>
    public RectTransform GetBalloonContainer() => _balloon;

    /// <summary>Explains an element with a text. Each screen has one tooltip, which is reused.</summary>
    public static void Explain(RectTransform target, string title, string content, AnchorType anchor = AnchorType.Top) =>
        Explain<SimpleTooltipContent>(target, text => (text.Title, text.Content) = (title, content), anchor);

    /// <summary>Explains an element with any content. Each screen has one tooltip, which is reused.</summary>
    /// <param name="fill">Fills the content, which is created from the template of its class.</param>
    /// <param name="autoClose">Closes the tooltip after some seconds. Turn it off for content that players use or read for longer.</param>
    /// <param name="template">The name of the content's template, if it is not that of its class.</param>
    public static void Explain<T>(RectTransform target, Action<T> fill, AnchorType anchor = AnchorType.Top, bool autoClose = true, string? template = null) where T : Component
    {
        var tooltip = FindExplanation(target);
        if (!tooltip.Exists())
        {
            tooltip = Assets.Load<TooltipView>()!.SceneObject.Instantiate(FindFront(target).SceneObject).GetComponent<TooltipView>()!;
            tooltip.SceneObject.Name = Explanation;
        }

        // A later click on the same element closes the tooltip. It must not open it again. A double click opens it like a single one.
        var (click, closingPress) = (Events.LastClick, tooltip._closingPress);
        tooltip._closingPress = null;
        if (click.Press == closingPress && click.ElementId == tooltip._openerId && !click.IsSecond)
            return;

        (tooltip._isExplanation, tooltip._explained, tooltip._place, tooltip._openerId) = (true, target, null, click.ElementId);
        tooltip.SetContent(Assets.Load<T>(template ?? typeof(T).Name)!, fill);
        tooltip.Transform.SetAsLastSibling();
        tooltip.Show(target, anchor, autoClose);
    }

    /// <summary>Closes the explanation on a screen, because what it explains is no longer shown.</summary>
    public static void CloseExplanation(Transform screen)
    {
        if (FindExplanation(screen) is { Showing: true } tooltip)
            tooltip.Hide();
    }

    /// <summary>Shows the tooltip beside an element.</summary>
    public void Show(RectTransform target, AnchorType anchor, bool autoClose = true)
    {
        Show(FindEdge(target, anchor), anchor, autoClose);
        _target = target;
    }

    /// <summary>Shows the tooltip beside a position in world coordinates.</summary>
    public void Show(Vector3 position, AnchorType anchor, bool autoClose = true)
    {
        SetAnchor(_wantedType = anchor);
        (_target, _window, _settling) = (null, ((RectTransform)RectTransform.Root).Size, 0);
        RectTransform.Position = position;
        SceneObject.SetActive(true);
        FitContent();
        if (_overlay.Exists())
            _overlay.SetActive(!_isExplanation);

        // Invisible in the first frame, in which the content gets its texts and size.
        (_appearance, _balloon.LocalScale) = (0, Vector3.Zero);
        _appearing.Kill();
        _appearing = Tween.Value(0, 1, 0.2f, part => _appearance = part).Ease(Ease.OutBack).For(this);
        _closing.Stop();
        _closesByItself = autoClose;
        if (autoClose)
            _closing = StartRoutine(Close());
    }

    [Handler]
    public void Hide()
    {
        SceneObject.SetActive(false);
        HideCallback?.Invoke();
    }

    /// <summary>Sets the content, which is created from a template.</summary>
    public T SetContent<T>(T template, Action<T>? setup = null) where T : Component
    {
        foreach (var old in _content.Children.ToArray())
            old.SceneObject.Destroy();

        var made = template.SceneObject.Instantiate(_content.SceneObject).GetComponent<T>()!;
        setup?.Invoke(made);
        _fitsContent = true;
        FitContent();
        return made;
    }

    public void SetAnchor(AnchorType anchor)
    {
        _anchorType = anchor;
        OnArrowPositionChanged();
    }

    partial void OnArrowPositionChanged()
    {
        var (side, along) = (SideOf(_anchorType), Math.Clamp(ArrowPosition, MinRange, MaxRange));
        var isUpright = side.X == 0;
        var edge = new Vector2(0.5f) - new Vector2(side.X, side.Y) / 2;
        var place = isUpright ? edge with { X = along } : edge with { Y = _anchorType == AnchorType.RightTop ? MinRange : along };

        // The arrow's tip stays at the target, and the balloon moves along its own edge.
        (_balloon.Pivot, _balloon.AnchoredPosition) = (place, new Vector2(side.X, side.Y) * _gap);
        (_arrow.AnchorMin, _arrow.AnchorMax, _arrow.AnchoredPosition) = (place, place, Vector2.Zero);
        _arrow.LocalEulerAngles = new Vector3(0, 0, isUpright ? side.Y > 0 ? 0 : 180 : side.X > 0 ? -90 : 90);
    }

    [Handler]
    private void ClickOverlay()
    {
        ClickOverlayCallback?.Invoke();
        Hide();
    }

    /// <summary>Closes the tooltip before a press beside it takes effect, or the enter key or a gamepad presses a button there.</summary>
    private void CloseBeside(SceneObject? pressed)
    {
        if (!_isExplanation || (pressed.Exists() && pressed.Transform.IsChildOf(Transform)))
            return;

        _closingPress = Events.Presses;
        Hide();
    }

    private static TooltipView? FindExplanation(Transform element) => FindFront(element).Find(Explanation)?.GetComponent<TooltipView>();

    /// <summary>Returns the canvas on which an element is explained. Tab bars lie over the canvas of their pages.</summary>
    private static Transform FindFront(Transform element) => element.GetComponentInParent<CanvasView>() is { } view ? view.Front.Transform : element.Root;

    /// <summary>Returns the middle of the element's edge on a side, in world coordinates.</summary>
    private static Vector3 FindEdge(RectTransform element, AnchorType side)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        return (corners[0] + corners[2]) / 2 + (corners[2] - corners[0]) / 2 * SideOf(side);
    }

    /// <summary>The axis along which a balloon lies beside its element: 0 for the horizontal one.</summary>
    private static int AxisOf(AnchorType side) => SideOf(side).X == 0 ? 1 : 0;

    private static Vector3 SideOf(AnchorType anchor) => anchor switch
    {
        AnchorType.Top => Vector3.UnitY,
        AnchorType.Bottom => -Vector3.UnitY,
        AnchorType.Left => -Vector3.UnitX,
        _ => Vector3.UnitX,
    };

    protected override void OnEnable()
    {
        Events.Pressing += CloseBeside;
        Events.Clicking += CloseBeside;
    }

    /// <summary>Closes together with its screen. Pages are kept, and would still show it at the next visit, without an end.</summary>
    protected override void OnDisable()
    {
        Events.Pressing -= CloseBeside;
        Events.Clicking -= CloseBeside;
        SceneObject.SetActive(false);
    }

    /// <summary>Adapts to content whose size changes later, and closes when the explained element is gone, hidden or scrolled away.</summary>
    protected override void LateUpdate()
    {
        if (_isExplanation && (!_explained.Exists() || !_explained.SceneObject.ActiveInHierarchy || IsScrolledAway(_explained)))
        {
            Hide();
            return;
        }

        FollowTarget();
        if (Inner is var inner && inner.Exists())
            Fit(inner);

        _balloon.LocalScale = new Vector3(_scale * _appearance);
    }

    /// <summary>Stays beside the target when the window changes. Otherwise, the tooltip rests while its target bounces or blinks.</summary>
    private void FollowTarget()
    {
        var window = ((RectTransform)RectTransform.Root).Size;
        _settling = window == _window ? _settling - Runtime.Current.Time.UnscaledDelta : SecondsToSettle;
        _window = window;
        if (_settling > 0 && _target.Exists())
            RectTransform.Position = FindEdge(_target, _anchorType);
    }

    /// <summary>Whether the mouse wheel moves the explained element. Its list may also move by itself, for example in a chat.</summary>
    private bool IsScrolledAway(RectTransform explained)
    {
        var before = _place ?? explained.Position;
        _place = explained.Position;
        return Input.Scroll != Vector2.Zero && _place != before;
    }

    private RectTransform? Inner => _fitsContent && _content.ChildCount > 0 ? _content.GetChild(_content.ChildCount - 1) as RectTransform : null;

    private void FitContent()
    {
        var inner = Inner;
        if (!inner.Exists())
            return;

        LayoutSystem.RebuildNow(inner);
        Fit(inner);
    }

    /// <summary>The part of the screen that the balloon can fill, in canvas units from the lower left corner.</summary>
    private Rect FindRoom()
    {
        var (screen, edge) = ((RectTransform)RectTransform.Root, new Vector2(Edge));
        var covered = screen.GetComponent<CanvasView>() is { } view ? view.CoveredHeight : 0;
        return Rect.FromMinMax(edge, screen.Size * new Vector2(1, 1 - covered) - edge);
    }

    private Vector2 FindPlace(Vector3 position)
    {
        var screen = (RectTransform)RectTransform.Root;
        return screen.InverseTransformPoint(position).AsVector2() - screen.Rect.Min;
    }

    /// <summary>Returns the length that the balloon can have on a side of a position.</summary>
    private float FindLength(Vector3 position, AnchorType side)
    {
        var (room, way) = (FindRoom(), SideOf(side).AsVector2());
        return Vector2.Dot((way.X + way.Y > 0 ? room.Max : room.Min) - FindPlace(position), way) - _gap;
    }

    /// <summary>Returns the scale at which the balloon is as large as popups. Some canvases are larger in upright windows themselves.</summary>
    private float FindGrowth()
    {
        var window = ScreenScale.SizeOf(Screen);
        return Math.Max(1, PopupView.FindScale(window, _balloon.Size.X) * ((RectTransform)RectTransform.Root).Size.X / window.X);
    }

    /// <summary>The balloon does not grow beyond the end of its room.</summary>
    private float FindScale() =>
        Math.Max(1, MathF.Min(FindGrowth(), FindLength(RectTransform.Position, _anchorType) / _balloon.Size[AxisOf(_anchorType)]));

    /// <summary>Moves the balloon along its arrow until it is completely visible, as far as that is possible.</summary>
    private void ComeIntoSight()
    {
        var (room, axis) = (FindRoom(), 1 - AxisOf(_anchorType));
        var (place, length) = (FindPlace(RectTransform.Position)[axis], _balloon.Size[axis] * _scale);
        var (least, most) = (1 - (room.Max[axis] - place) / length, (place - room.Min[axis]) / length);
        ArrowPosition = least > most ? (least + most) / 2 : Math.Clamp(0.5f, least, most);

        // The arrow cannot sit on a rounded corner. If a part of the balloon is still beyond the edge, the arrow points beside the element's middle.
        var excess = (ArrowPosition - Math.Clamp(ArrowPosition, MinRange, MaxRange)) * length;
        excess -= Math.Clamp(excess, -Edge, Edge);
        if (MathF.Abs(excess) < 1 || ArrowPosition is < 0 or > 1)
            return;

        var screen = RectTransform.Root;
        RectTransform.Position = screen.TransformPoint(screen.InverseTransformPoint(RectTransform.Position) - excess * (axis == 0 ? Vector3.UnitX : Vector3.UnitY));
    }

    /// <summary>Shows an explanation on a side of its element, or on the opposite one if it fits only there, for example under the wallet.</summary>
    private void ChooseSide(RectTransform target, AnchorType side)
    {
        var opposite = side switch
        {
            AnchorType.Top => AnchorType.Bottom,
            AnchorType.Bottom => AnchorType.Top,
            AnchorType.Left => AnchorType.Right,
            AnchorType.Right => AnchorType.Left,
            _ => side,
        };
        var length = FindLength(FindEdge(target, side), side);
        if (length < _balloon.Size[AxisOf(side)] * FindGrowth() && length < FindLength(FindEdge(target, opposite), opposite))
            side = opposite;

        if (side == _anchorType)
            return;

        SetAnchor(side);
        RectTransform.Position = FindEdge(target, side);
    }

    private void Fit(RectTransform inner)
    {
        if (inner.Size is { X: > 0, Y: > 0 })
            _balloon.SizeDelta = inner.Size + _margin;

        // A visible balloon does not jump while the player reads, unless the window changes.
        var isVisible = _balloon.LocalScale.X > 0;
        if (_isExplanation && _target.Exists() && (!isVisible || _settling > 0))
            ChooseSide(_target, isVisible ? _anchorType : _wantedType);

        _scale = FindScale();
        if (_isExplanation)
            ComeIntoSight();
    }

    private IEnumerator<Wait> Close()
    {
        yield return Wait.Seconds(AutoCloseSeconds);

        // Rules and lists, such as that of all skins that a reward can be, take longer to read.
        var lines = _content.GetComponentsInChildren<Text>().Sum(static text => text.Layout.Lines.Count);
        yield return Wait.Seconds(MathF.Max(0, lines * SecondsPerLine - AutoCloseSeconds));
        Hide();
    }
}
