using System.Numerics;
using Engine.Ui;
using Game.Screens.Navigation;

namespace Game.Screens.Widgets;

/// <summary>Lifts one element of a collection out of it, onto a panel with more about it that keeps inside the screen.</summary>
/// <remarks>It fills the screen, and what is written into it stands below the lifted element.</remarks>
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
    private Routine _adapting;
    private Tween _moving;

    /// <summary>The room between the lifted element and the edges of the panel.</summary>
    [Field] public Padding Padding { get; set; } = new(24, 24, 24, 24);

    /// <summary>The panel moves away from the edges of the screen instead of following the element.</summary>
    [Field] public bool AdaptToScreenBorder { get; set; } = true;

    /// <summary>The lifted element goes without its own background.</summary>
    [Field] public bool HideBackgroundImage { get; set; }

    /// <summary>Raised when the player taps beside the panel, or goes back.</summary>
    [Field] public ObjectEvent OnInputBlocker { get; private set; } = new();

    /// <summary>Told how far the panel was outside of the screen.</summary>
    public Action<Vector2>? RenderedOutOfScreen { get; set; }

    /// <summary>Lifts an element; the copy on the panel is what it gives.</summary>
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

        // The finger that has chosen the element still holds it small.
        copy.LocalScale = Vector3.One;
        if (HideBackgroundImage && _clonedItem.GetComponent<Image>() is { } background)
            background.Color = Color.Clear;

        _panel.SizeDelta = size + new Vector2(Padding.Left + Padding.Right, Padding.Top + Padding.Bottom + _content.Size.Y);
        Settle();
        return _clonedItem;
    }

    /// <summary>Puts the element back.</summary>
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
        if (_originalItem.Exists())
            Settle();
    }

    /// <summary>How far a panel has to move to be inside of a screen; its upper left corner counts from that of the screen.</summary>
    public static Vector2 FindCorrection(Vector2 corner, Vector2 panel, Vector2 screen) => new(
        corner.X < 0 ? -corner.X : MathF.Min(0, screen.X - corner.X - panel.X),
        corner.Y > 0 ? -BorderMargin - corner.Y : corner.Y - panel.Y < -screen.Y ? -screen.Y - corner.Y + panel.Y + BorderMargin : 0);

    protected override void Awake() => Clear();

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

    /// <summary>Where the panel has to be for the copy to lie on the element.</summary>
    private Vector2 FindPlace(RectTransform element)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        element.GetWorldCorners(corners);
        var middle = Vector3.Transform((corners[0] + corners[2]) / 2, RectTransform.WorldToLocal);
        var size = element.Size;
        return new Vector2(middle.X - size.X / 2 - RectTransform.Rect.X - Padding.Left, middle.Y + size.Y / 2 - RectTransform.Rect.Max.Y + Padding.Top);
    }

    /// <summary>The content below the element knows its size only after the layout.</summary>
    private IEnumerator<Wait> Adapt()
    {
        yield return Wait.NextFrame;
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

/// <summary>Lets a window of content spring back at its ends only when there is something to scroll to.</summary>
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
