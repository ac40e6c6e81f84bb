using System.Numerics;
using Engine.Input;

namespace Engine.Ui;

public sealed partial class EventSystem
{
    /// <summary>Presses an element with a simulated finger; continue with <see cref="MoveTo"/> and <see cref="LetGo"/>.</summary>
    public PointerEvent PressOn(SceneObject target, int id, Vector2 position)
    {
        var pointer = PointerOf(id);
        pointer.Position = position;
        pointer.Delta = Vector2.Zero;
        pointer.Hit = new PointerHit(target, null, target.Transform.Position);
        Press(pointer);
        return pointer;
    }

    public void MoveTo(PointerEvent pointer, Vector2 position)
    {
        pointer.Delta = position - pointer.Position;
        pointer.Position = position;
        if (pointer.IsDown)
            Move(pointer);
    }

    /// <param name="pointer">The simulated finger.</param>
    /// <param name="isCanceled">Whether the press is aborted, without a click.</param>
    public void LetGo(PointerEvent pointer, bool isCanceled = false)
    {
        if (pointer.IsDown)
            Release(pointer, isCanceled);
    }

    private void Press(PointerEvent pointer)
    {
        var target = pointer.Hit.SceneObject;
        (pointer.IsDown, pointer.IsCanceled) = (true, false);
        pointer.IsDragging = pointer.IsSwipe = false;
        pointer.UsesDragThreshold = true;
        LastPress = pointer.PressPosition = pointer.Position;
        pointer.PressHit = pointer.Hit;
        pointer.Press = ++Presses;
        Guard.Raise(Pressing, target);
        pointer.Clicked = pointer.Button == MouseButton.Left ? EventCalls.FindHandler<IPointerClickHandler>(target) : null;
        pointer.CanClick = !IsMeantForFormer(pointer);
        pointer.Pressed = EventCalls.FindHandler<IPointerDownHandler>(target);
        if (!pointer.Pressed.Exists())
            pointer.Pressed = pointer.Clicked;

        Select(EventCalls.FindHandler<ISelectHandler>(target));
        _isPressedAlready = true;
        EventCalls.Send<IPointerDownHandler, PointerEvent>(pointer.Pressed, pointer, static (handler, e) => handler.OnPointerDown(e));
        pointer.Dragged = EventCalls.FindHandler<IDragHandler>(target);
        EventCalls.Send<IPossibleDragHandler, PointerEvent>(pointer.Dragged, pointer, static (handler, e) => handler.OnPossibleDrag(e));
    }

    private bool IsMeantForFormer(PointerEvent pointer) =>
        pointer.Clicked.Exists() && IsMeantForFormer(pointer.Clicked)
        && LastClick.Place is { } place && Vector2.Distance(pointer.Position, place) < DoubleClickDistance * PixelScale;

    /// <summary>
    /// Whether a press is the second one of a double click, and the first one has brought another element to its place, for example by
    /// closing a dialog. The player did not mean that element.
    /// </summary>
    private bool IsMeantForFormer(SceneObject element) =>
        _secondsToCalm > 0 || (_secondsSinceClick < DoubleClickSeconds && element.InstanceId != LastClick.ElementId);

    private void Move(PointerEvent pointer)
    {
        if (pointer.Delta == Vector2.Zero)
            return;

        var (position, way, threshold) = (pointer.Position, pointer.Position - pointer.PressPosition, DragThreshold * PixelScale);
        pointer.IsSwipe |= way.Length() > threshold;
        if (!pointer.Dragged.Exists())
            return;

        if (!pointer.IsDragging)
        {
            if (pointer.UsesDragThreshold && way.Length() <= threshold)
                return;

            // In a long frame, a finger goes far beyond the threshold. What it drags must follow it from there, or a quick swipe moves nothing.
            if (pointer.UsesDragThreshold)
                pointer.Position = pointer.PressPosition + way * (threshold / way.Length());

            pointer.IsDragging = true;
            EventCalls.Send<IBeginDragHandler, PointerEvent>(pointer.Dragged, pointer, static (handler, e) => handler.OnBeginDrag(e));
            pointer.Position = position;
            if (!ReferenceEquals(pointer.Pressed, pointer.Dragged))
                GiveUpPress(pointer);
        }

        EventCalls.Send<IDragHandler, PointerEvent>(pointer.Dragged, pointer, static (handler, e) => handler.OnDrag(e));
    }

    /// <summary>Releases a pressed element without a click, for example a button in a list that is being dragged.</summary>
    internal static void GiveUpPress(PointerEvent pointer)
    {
        var pressed = pointer.Pressed;
        pointer.Pressed = null;
        pointer.CanClick = false;
        EventCalls.Send<IPointerUpHandler, PointerEvent>(pressed, pointer, static (handler, e) => handler.OnPointerUp(e));
    }

    private void Release(PointerEvent pointer, bool isCanceled)
    {
        (pointer.IsDown, pointer.IsCanceled) = (false, isCanceled);
        EventCalls.Send<IPointerUpHandler, PointerEvent>(pointer.Pressed, pointer, static (handler, e) => handler.OnPointerUp(e));
        if (!isCanceled && pointer.CanClick && pointer.Clicked.Exists()
            && ReferenceEquals(EventCalls.FindHandler<IPointerClickHandler>(pointer.Hit.SceneObject), pointer.Clicked))
        {
            var isSecond = _secondsSinceClick < DoubleClickSeconds && pointer.Clicked.InstanceId == LastClick.ElementId;
            (LastClick, _secondsSinceClick, _secondsToCalm) = (new Click(pointer.Clicked.InstanceId, pointer.Press, pointer.Position, pointer.IsSwipe, isSecond), 0, 0);
            Guard.Raise(Clicking, pointer.Clicked);
            EventCalls.Send<IPointerClickHandler, PointerEvent>(pointer.Clicked, pointer, static (handler, e) => handler.OnPointerClick(e));
        }

        if (pointer.IsDragging)
            EventCalls.Send<IEndDragHandler, PointerEvent>(pointer.Dragged, pointer, static (handler, e) => handler.OnEndDrag(e));

        pointer.IsDragging = false;
        pointer.Pressed = pointer.Dragged = pointer.Clicked = null;
    }

    /// <summary>
    /// Raises enter and exit events. An element stays entered while the pointer is over any element below it. The mouse enters no element while its
    /// button is held, but only after the release.
    /// </summary>
    private static void Enter(PointerEvent pointer, SceneObject? target)
    {
        for (var i = pointer.Entered.Count - 1; i >= 0; i--)
        {
            var entered = pointer.Entered[i];
            if (entered.Exists() && target.Exists() && target.Transform.IsChildOf(entered.Transform))
                continue;

            pointer.Entered.RemoveAt(i);
            EventCalls.Send<IPointerExitHandler, PointerEvent>(entered, pointer, static (handler, e) => handler.OnPointerExit(e));
        }

        if (pointer is { IsHovering: true, IsDown: true })
            return;

        for (var level = target; level.Exists(); level = level.Transform.Parent.Exists() ? level.Transform.Parent.SceneObject : null)
        {
            if (pointer.Entered.Contains(level))
                continue;

            pointer.Entered.Add(level);
            EventCalls.Send<IPointerEnterHandler, PointerEvent>(level, pointer, static (handler, e) => handler.OnPointerEnter(e));
        }
    }

    private void ReleaseAll()
    {
        _ending.Clear();
        _ending.AddRange(_pointers.Values);
        foreach (var pointer in _ending)
        {
            if (pointer.IsDown)
                Release(pointer, isCanceled: true);

            Enter(pointer, null);
        }

        _pointers.Clear();
    }
}
