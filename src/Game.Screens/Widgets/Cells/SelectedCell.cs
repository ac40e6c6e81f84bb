using System.Numerics;
using Engine.Ui;
using Game.Platform.Objects;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>Lifts a cell out of a list, onto a panel with details that stays inside the screen.</summary>
/// <remarks>It covers the screen. The content of its element in the template shows below the lifted cell.</remarks>
public partial class SelectedCell : UiBehaviour, IShapeObserver, IOpened
{
    private const float SecondsToAdapt = 0.2f;
    private const float BorderMargin = 15;

    [Part] private RectTransform _panel = null!;
    [Part] private RectTransform _pivot = null!;
    [Part] private RectTransform _content = null!;

    private SceneObject? _clonedItem;
    private RectTransform? _originalItem;
    private Vector2? _heldPlace;
    private Vector2 _screenBorderOffset;

    /// <summary>Whether the screen has changed its shape while another page covered this one.</summary>
    private bool _isMisplaced;

    private Routine _adapting;
    private Tween _moving;

    private CanvasGroup Group => field.Exists() ? field : field = SceneObject.GetOrAddComponent<CanvasGroup>();

    /// <summary>The distance between the lifted cell and the edges of the panel, in design units.</summary>
    [Field] public Padding Padding { get; set; } = new(24, 24, 24, 24);

    /// <summary>Moves the panel into the screen. Otherwise it follows the cell, even beyond the edge.</summary>
    [Field] public bool AdaptToScreenBorder { get; set; } = true;

    /// <summary>Hides the background of the lifted cell.</summary>
    [Field] public bool HideBackgroundImage { get; set; }

    /// <summary>Raised when the player taps beside the panel, or presses the back key.</summary>
    [Field] public ObjectEvent OnInputBlocker { get; private set; } = new();

    /// <summary>Called with the distance by which the panel was outside of the screen.</summary>
    public Action<Vector2>? RenderedOutOfScreen { get; set; }

    /// <summary>Lifts a cell, and returns its copy on the panel.</summary>
    public SceneObject SetCell(SceneObject source)
    {
        Clear();
        SceneObject.SetActive(true);
        _originalItem = (RectTransform)source.Transform;
        _clonedItem = source.Instantiate(_pivot.SceneObject);
        Bindings.Share(source, _clonedItem);
        var copy = (RectTransform)_clonedItem.Transform;
        var size = _originalItem.Size;
        (copy.AnchorMin, copy.AnchorMax, copy.Pivot) = (new Vector2(0, 1), new Vector2(0, 1), new Vector2(0, 1));
        (copy.SizeDelta, copy.AnchoredPosition) = (size, new Vector2(Padding.Left, -Padding.Top));

        // The original is still scaled down by the player's press.
        copy.LocalScale = Vector3.One;
        if (HideBackgroundImage && _clonedItem.GetComponent<Image>() is { } background)
            background.Color = Color.Clear;

        _panel.SizeDelta = size + new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom + _content.Size.Y);
        Group.Alpha = 0;
        Settle();
        return _clonedItem;
    }

    /// <summary>Puts the cell back.</summary>
    [Handler]
    public void Clear()
    {
        if (_clonedItem.Exists())
            _clonedItem.Destroy();

        (_clonedItem, _originalItem) = (null, null);
        SceneObject.SetActive(false);
    }

    public void OnShapeChanged()
    {
        _isMisplaced = !IsActiveAndEnabled;
        if (!_isMisplaced && _originalItem.Exists())
            Settle();
    }

    /// <summary>Returns the distance by which a panel has to move to be inside the screen. Its corner is measured from the screen's upper left one.</summary>
    public static Vector2 FindCorrection(Vector2 corner, Vector2 panel, Vector2 screen) => new(
        corner.X < 0 ? -corner.X : MathF.Min(0, screen.X - corner.X - panel.X),
        corner.Y > 0 ? -BorderMargin - corner.Y : corner.Y - panel.Y < -screen.Y ? -screen.Y - corner.Y + panel.Y + BorderMargin : 0);

    protected override void Awake() => Clear();

    protected override void OnEnable()
    {
        base.OnEnable();
        if (_isMisplaced)
            OnShapeChanged();
    }

    protected override void LateUpdate() => Follow();

    bool IOpened.IsOpen => SceneObject.ActiveSelf;

    void IOpened.Close() => OnInputBlocker.Invoke();

    [Handler] private void ClickInputBlocker() => OnInputBlocker.Invoke();

    private void Settle()
    {
        (_heldPlace, _screenBorderOffset) = (null, Vector2.Zero);
        Follow();
        _moving.Kill();
        _adapting.Stop();
        _adapting = StartRoutine(Adapt());
    }

    private void Follow()
    {
        if (_originalItem.Exists())
            _panel.AnchoredPosition = (_heldPlace ?? FindPlace(_originalItem)) + _screenBorderOffset;
    }

    /// <summary>Returns the position of the panel at which the copy covers the original cell.</summary>
    private Vector2 FindPlace(RectTransform element)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        var middle = Vector3.Transform((corners[0] + corners[2]) / 2, RectTransform.WorldToLocal);
        var size = element.Size;
        return new Vector2(middle.X - size.X / 2 - RectTransform.Rect.X - Padding.Left, middle.Y + size.Y / 2 - RectTransform.Rect.Max.Y + Padding.Top);
    }

    /// <summary>Sizes the panel one frame later, when the layout of its content is done. Until then, it is invisible.</summary>
    private IEnumerator<Wait> Adapt()
    {
        yield return Wait.NextFrame;
        Group.Alpha = 1;
        if (!_originalItem.Exists())
            yield break;

        var size = _originalItem.Size;
        _panel.SizeDelta = size + new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom + _content.Size.Y);
        var correction = FindCorrection(_panel.AnchoredPosition, _panel.Size, RectTransform.Size);
        if (AdaptToScreenBorder)
        {
            _heldPlace = _panel.AnchoredPosition;
            _moving = Tween.Value(Vector3.Zero, new Vector3(correction, 0), SecondsToAdapt, offset => _screenBorderOffset = new Vector2(offset.X, offset.Y)).Ease(Ease.OutQuad).For(this);
        }

        RenderedOutOfScreen?.Invoke(correction);
    }
}

/// <summary>Lets a scroll area spring back at its ends only if its content is larger than the area.</summary>
public sealed partial class ScrollViewMovementTypeController : UiBehaviour
{
    protected override void LateUpdate()
    {
        if (GetComponent<ScrollRect>() is not { } scroll || !scroll.Content.Exists())
            return;

        var axis = scroll.Horizontal ? 0 : 1;
        var isLarger = scroll.Content.Size[axis] > scroll.Viewport.Size[axis];
        if (!isLarger)
            scroll.MovementType = ScrollMovement.Clamped;
        else if (scroll.MovementType == ScrollMovement.Clamped)
            scroll.MovementType = ScrollMovement.Elastic;

        if (scroll.GetComponent<Graphic>() is { } ground)
            ground.RaycastTarget = isLarger;
    }
}
