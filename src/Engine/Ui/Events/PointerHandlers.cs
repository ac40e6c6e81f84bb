namespace Engine.Ui;

// Components hear of pointer events by implementing these. An event goes to the element under the pointer or, if that
// has no handler for it, to the nearest one above.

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

/// <summary>A press and a release over the same element, without a drag of something else between them.</summary>
public interface IPointerClickHandler
{
    void OnPointerClick(PointerEvent pointer);
}

/// <summary>A press that may turn into a drag.</summary>
public interface IPossibleDragHandler
{
    void OnPossibleDrag(PointerEvent pointer);
}

/// <summary>Something that hands lie on before it is there, such as a stick below a picture that is about to go.</summary>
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

/// <summary>The enter key or the gamepad's main button, on what is selected.</summary>
public interface ISubmitHandler
{
    void OnSubmit();
}
