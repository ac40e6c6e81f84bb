using System.Numerics;
using Engine.Input;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Turns input into events of canvas elements.</summary>
public sealed partial class EventSystem : IRuntimeService
{
    /// <summary>The distance in pixels, on a screen of 96 dpi, from which on a press becomes a drag.</summary>
    private const float DragThreshold = 8;

    /// <summary>The greatest distance between the two clicks of a double click, in pixels on a screen of 96 dpi.</summary>
    private const float DoubleClickDistance = 32;

    /// <summary>The longest time between the two clicks of a double click, in seconds.</summary>
    private const float DoubleClickSeconds = 0.3f;

    /// <summary>The most seconds of a frame that count for a double click: while a screen loads, players do not see it yet.</summary>
    private const float LongestClickFrame = 0.1f;

    /// <summary>Longer than the pause between two taps of an impatient player, in seconds.</summary>
    private const float SecondsOfCalm = 0.4f;

    private readonly Dictionary<int, PointerEvent> _pointers = [];
    private readonly List<PointerHit> _hits = [];
    private readonly List<PointerEvent> _ending = [];
    private Runtime _runtime = null!;
    private InputState _input = null!;
    private bool _enabled = true;

    /// <summary>Whether a pointer has pressed the selected element. A key must not repeat the click.</summary>
    private bool _isPressedAlready;

    private float _secondsSinceClick = float.PositiveInfinity;

    /// <summary>The seconds without a tap after which the place of the last click answers again.</summary>
    private float _secondsToCalm;

    /// <summary>Raised before an element receives a click, or the key press that stands for one.</summary>
    public event Action<SceneObject>? Clicking;

    /// <summary>Raised before a press by finger or mouse takes effect, with the element that it hits; null for none.</summary>
    public event Action<SceneObject?>? Pressing;

    /// <summary>Enables all pointer, selection and submit events. Turning it off cancels running presses and drags, without clicks.</summary>
    public bool Enabled
    {
        get => _enabled;
        set
        {
            if (_enabled == value)
                return;

            _enabled = value;
            if (!value)
                ReleaseAll();
        }
    }

    /// <summary>The place of the last press by finger or mouse, in pixels from the lower left corner; null before the first press.</summary>
    public Vector2? LastPress { get; private set; }

    /// <summary>The number of presses by finger or mouse so far, by which code can notice that the player has done something.</summary>
    public int Presses { get; private set; }

    /// <summary>The last click, which its element may still be handling.</summary>
    public Click LastClick { get; private set; }

    /// <summary>The object that receives keyboard events.</summary>
    public SceneObject? Selected { get; private set; }

    /// <summary>Whether the player types into a text field, so that keys must not control the game.</summary>
    public bool IsTyping => Selected.Exists() && Selected.GetComponent<InputField>() is { IsFocused: true };

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        _input = runtime.Get<InputState>();
        runtime.Loop.On(FramePhase.Update, Run, order: -2000);
    }

    /// <summary>Lists every element at a point of the screen, the foremost first.</summary>
    public void FindAll(Vector2 position, List<PointerHit> hits)
    {
        hits.Clear();
        _runtime.Get<CanvasSystem>().FindHits(position, hits);
    }

    /// <summary>Whether a click on the middle of an element would reach it.</summary>
    public bool IsInReach(SceneObject element)
    {
        if (element.Transform is not RectTransform area)
            return false;

        FindAll(CanvasPoints.ToScreen(area, area.TransformPoint(new Vector3(area.Rect.Center, 0))), _hits);
        return _hits is [{ SceneObject: var first }, ..] && first.Exists() && first.Transform.IsChildOf(area);
    }

    /// <summary>Clicks the button behind an element that the player has just dismissed with a press.</summary>
    public void ClickBehind(SceneObject front, Vector2 position)
    {
        if (!Enabled)
            return;

        var hits = new List<PointerHit>();
        FindAll(position, hits);
        var behind = hits.Find(hit => hit.SceneObject is var found && found.Exists() && !found.Transform.IsChildOf(front.Transform)).SceneObject;
        if (behind.Exists() && behind.GetComponentInParent<Button>() is { IsInteractable: true } button)
            EventCalls.Send<ISubmitHandler, bool>(button.SceneObject, true, static (handler, _) => handler.OnSubmit());
    }

    /// <summary>
    /// Ignores clicks at the place of the last one until the player has paused, but not elsewhere. Players tap on at a button that has done its
    /// work, and would hit what is there now.
    /// </summary>
    public void CalmFingers() => _secondsToCalm = SecondsOfCalm;

    /// <summary>Lets another element handle the click that an element receives, for example a layer over the screen.</summary>
    public void PassClick(SceneObject element, PointerEvent pointer)
    {
        LastClick = LastClick with { ElementId = element.InstanceId };
        EventCalls.Send<IPointerClickHandler, PointerEvent>(element, pointer, static (handler, e) => handler.OnPointerClick(e));
    }

    /// <summary>Whether the mouse is over an element, or the button presses or drags an element that the mouse has left since.</summary>
    public bool IsMouseOnElement(MouseButton button) =>
        _pointers.TryGetValue(-1 - (int)button, out var mouse) && (mouse.Hit.SceneObject.Exists() || mouse.Pressed.Exists() || mouse.Dragged.Exists());

    /// <summary>Moves the keyboard focus to an element; null for none.</summary>
    public void Select(SceneObject? target)
    {
        _isPressedAlready = false;
        if (ReferenceEquals(target, Selected))
            return;

        var before = Selected;
        Selected = target;
        EventCalls.Send<IDeselectHandler, bool>(before, true, static (handler, _) => handler.OnDeselect());
        EventCalls.Send<ISelectHandler, bool>(target, true, static (handler, _) => handler.OnSelect());
    }

    private void Run()
    {
        if (!Selected.Exists())
            Selected = null;

        // Taps that still wait were made before the player could see the effect of the last one.
        if (!_input.HasWaitingTouches)
        {
            var seconds = MathF.Min(_runtime.Time.UnscaledDelta, LongestClickFrame);
            _secondsSinceClick += seconds;
            _secondsToCalm -= seconds;
        }

        if (_secondsToCalm > 0 && _input.WasTapped)
            CalmFingers();

        if (!_enabled)
            return;

        foreach (ref readonly var touch in _input.Touches)
        {
            var (finger, hasBegun) = (PointerOf(touch.Id), touch.Phase == TouchPhase.Began);

            // While frames are long, a finger can land and swipe within one. The press belongs to the place where it landed.
            if (hasBegun && touch.Delta != Vector2.Zero)
            {
                Follow(finger, touch.Position - touch.Delta, isDown: true, hasBegun: true, isCanceled: false);
                hasBegun = false;
            }

            Follow(finger, touch.Position, !touch.IsOver, hasBegun, touch.Phase == TouchPhase.Canceled);
        }

        FollowMouse();

        if ((_input.WasPressed(Key.Enter) && !_input.IsHeld(Key.Alt)) || _input.WasPressed(_input.ConfirmButton))
            Submit();
    }

    /// <summary>Sends the key press that stands for a click. As with a click, nothing can be pressed behind a dialog or a waiting sign.</summary>
    private void Submit()
    {
        // A handler of the event may change the selection, but the submit event still goes to the original element.
        var submitted = Selected.Exists() && (IsTyping || !_isPressedAlready) && IsInReach(Selected) ? Selected : FindMainButton();
        if (!submitted.Exists() || IsMeantForFormer(submitted))
            return;

        (LastClick, _secondsSinceClick, _secondsToCalm) = (new Click(submitted.InstanceId, Press: 0, Place: null, IsSwipe: false, IsSecond: false), 0, 0);
        Guard.Raise(Clicking, submitted);
        EventCalls.Send<ISubmitHandler, bool>(submitted, true, static (handler, _) => handler.OnSubmit());
    }

    private SceneObject? FindMainButton()
    {
        foreach (var button in _runtime.Scenes.FindAll<Button>())
        {
            if (button is { IsMain: true, IsInteractable: true } && IsInReach(button.SceneObject))
                return button.SceneObject;
        }

        return null;
    }

    private void FollowMouse()
    {
        for (var button = MouseButton.Left; button <= MouseButton.Middle; button++)
        {
            var pointer = PointerOf(-1 - (int)button);
            pointer.Button = button;
            var isPressed = _input.WasPressed(button);

            // Without a press, only the pointer of the left button follows the mouse, for hovering. A held button is followed even after a
            // touch, so that its release is noticed.
            if (!isPressed && !pointer.IsDown && !(button == MouseButton.Left && _input.IsMouseUsed))
            {
                Enter(pointer, null);
                continue;
            }

            // A press and release within one frame still cause a click.
            Follow(pointer, _input.MousePosition, _input.IsHeld(button) || isPressed, isPressed, _input.IsInterrupted);
            if (isPressed && !_input.IsHeld(button))
                Follow(pointer, _input.MousePosition, isDown: false, hasBegun: false, _input.IsInterrupted);
        }

        if (_input.Scroll == Vector2.Zero || !_input.IsMouseUsed)
            return;

        var mouse = PointerOf(-1);
        mouse.Scroll = _input.Scroll;
        EventCalls.Send<IScrollHandler, PointerEvent>(
            EventCalls.FindHandler<IScrollHandler>(mouse.Hit.SceneObject), mouse, static (handler, pointer) => handler.OnScroll(pointer));
    }

    private void Follow(PointerEvent pointer, Vector2 position, bool isDown, bool hasBegun, bool isCanceled)
    {
        pointer.Delta = hasBegun && pointer.PointerId >= 0 ? Vector2.Zero : position - pointer.Position;
        pointer.Position = position;
        pointer.Hit = FindFirst(pointer);
        Enter(pointer, pointer.Hit.SceneObject);
        if (hasBegun || (isDown && IsTakenOver(pointer)))
            Press(pointer);

        if (pointer.IsDown)
            Move(pointer);

        if (isDown || !pointer.IsDown)
            return;

        Release(pointer, isCanceled);
        if (pointer.PointerId >= 0)
        {
            Enter(pointer, null);
            _pointers.Remove(pointer.PointerId);
        }
    }

    /// <summary>Whether the pressed element has disappeared under a finger, and the element now visible below takes over the press.</summary>
    private static bool IsTakenOver(PointerEvent pointer) =>
        pointer is { PointerId: >= 0, IsDown: true } && !IsThere(pointer.Pressed) && !IsThere(pointer.Dragged)
        && EventCalls.FindHandler<IRestingFingerHandler>(pointer.Hit.SceneObject) is var taker && taker.Exists()
        && taker.GetComponent<IRestingFingerHandler>() is { TakesRestingFingers: true };

    private static bool IsThere(SceneObject? element) => element.Exists() && element.ActiveInHierarchy;

    private PointerHit FindFirst(PointerEvent pointer)
    {
        if (IsTapping(pointer))
            return pointer.PressHit;

        FindAll(pointer.Position, _hits);
        if (pointer.PointerId >= 0)
        {
            var first = _hits.Count > 0 ? _hits[0] : default;
            return pointer.IsDown ? first : FindMeant(pointer.Position, first);
        }

        foreach (var hit in _hits)
        {
            if (!IsPassedBy(pointer.Button, hit.SceneObject))
                return hit;
        }

        return default;
    }

    /// <summary>
    /// Whether a pointer still presses its button. Buttons shrink under a press and fingertips roll, so that taps near an edge end beside it.
    /// </summary>
    private bool IsTapping(PointerEvent pointer) =>
        pointer is { IsDown: true, IsDragging: false } && Vector2.Distance(pointer.Position, pointer.PressPosition) <= DragThreshold * PixelScale
        && IsThere(pointer.Clicked) && IsInReach(pointer.Clicked!);

    private static bool IsPassedBy(MouseButton button, SceneObject? element) =>
        EventCalls.FindHandler<IScreenControl>(element) is var control && control.Exists() && !control.GetComponent<IScreenControl>()!.Meets(button);

    private PointerEvent PointerOf(int id)
    {
        if (!_pointers.TryGetValue(id, out var pointer))
            _pointers[id] = pointer = new PointerEvent(id);

        return pointer;
    }

    private float PixelScale => _runtime.Get<Screen>().Dpi / 96;
}
