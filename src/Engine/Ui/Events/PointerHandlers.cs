namespace Engine.Ui;

// Components receive pointer events by implementing these interfaces. An event goes to the element under the pointer or, if that has
// no handler for it, to the nearest element above that has one.

public interface IPointerEnterHandler
{
    void OnPointerEnter(PointerEvent pointer);
}

public interface IPointerExitHandler
{
    void OnPointerExit(PointerEvent pointer);
}

public interface IPointerDownHandler
{
    void OnPointerDown(PointerEvent pointer);
}

public interface IPointerUpHandler
{
    void OnPointerUp(PointerEvent pointer);
}

/// <summary>Receives clicks: a press and a release over the same element, without a drag of another element between them.</summary>
public interface IPointerClickHandler
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>Receives a press that may become a drag.</summary>
public interface IPossibleDragHandler
{
    void OnPossibleDrag(PointerEvent pointer);
}

/// <summary>
/// A control on which fingers may already rest before it becomes visible, such as a stick below a picture that is about to disappear.
/// </summary>
public interface IRestingFingerHandler
{
    bool TakesRestingFingers { get; }
}

public interface IBeginDragHandler
{
    void OnBeginDrag(PointerEvent pointer);
}

public interface IDragHandler
{
    void OnDrag(PointerEvent pointer);
}

public interface IEndDragHandler
{
    void OnEndDrag(PointerEvent pointer);
}

public interface IScrollHandler
{
    void OnScroll(PointerEvent pointer);
}

public interface ISelectHandler
{
    void OnSelect();
}

public interface IDeselectHandler
{
    void OnDeselect();
}

/// <summary>Receives the enter key or the gamepad's main button while the element is selected.</summary>
public interface ISubmitHandler
{
    void OnSubmit();
}
