/*
 * Appends one word to a list for each pointer callback, in the order of arrival, so that tests can
 * compare whole sequences such as down, up, click.
 */
using System.Numerics;
using Engine.Ui;

namespace Engine.Tests.Ui;

/// <summary>Records the pointer events that reach its element.</summary>
internal sealed partial class EventRecorder : UiBehaviour,
    IPointerEnterHandler, IPointerExitHandler, IPointerDownHandler, IPointerUpHandler, IPointerClickHandler, IDragHandler
{
    public List<string> Events { get; } = [];
    /// <summary>
    /// Zero until the first drag; the other events leave it as it is.
    /// </summary>
    public Vector2 LastPosition { get; private set; }

    public void OnPointerEnter(PointerEvent pointer) => Events.Add("enter");
    public void OnPointerExit(PointerEvent pointer) => Events.Add("exit");
    public void OnPointerDown(PointerEvent pointer) => Events.Add("down");
    public void OnPointerUp(PointerEvent pointer) => Events.Add("up");
    public void OnPointerClick(PointerEvent pointer) => Events.Add("click");

    public void OnDrag(PointerEvent pointer)
    {
        LastPosition = pointer.Position;
        Events.Add("drag");
    }
}
