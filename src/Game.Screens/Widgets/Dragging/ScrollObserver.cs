using System.Numerics;
using Engine.Ui;

namespace Game.Screens.Widgets;

/// <summary>Reports drags and taps on an element, for example to scroll something that is elsewhere.</summary>
public sealed partial class ScrollObserver : UiBehaviour, IBeginDragHandler, IDragHandler, IEndDragHandler, IPointerClickHandler
{
    [Field] public ObjectEvent OnClickCallback { get; private set; } = new();

    /// <summary>Raised with the distance in pixels that the finger has moved since the last time.</summary>
    [Field] public ObjectEvent<Vector2> OnDragCallback { get; private set; } = new();

    public bool IsDragging { get; private set; }

    public void OnBeginDrag(PointerEvent pointer) => IsDragging = true;
    public void OnDrag(PointerEvent pointer) => OnDragCallback.Invoke(pointer.Delta);
    public void OnEndDrag(PointerEvent pointer) => IsDragging = false;

    /// <remarks>The release at the end of a drag is a click, too, if it happens over the element.</remarks>
    public void OnPointerClick(PointerEvent pointer)
    {
        if (!IsDragging)
            OnClickCallback.Invoke();
    }

    protected override void OnDisable() => IsDragging = false;
}
