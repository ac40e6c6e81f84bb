using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Input;

/// <summary>What fingers, mouse, keyboard and gamepad do in the current frame; a window or a test feeds it.</summary>
public sealed partial class InputState : IRuntimeService
{
    private const double SecondsToRest = 5;

    private readonly List<Touch> _touches = [];
    private readonly List<TouchEvent> _touchEvents = [];
    private readonly ButtonSet<Key> _keys = new();
    private readonly ButtonSet<MouseButton> _mouseButtons = new();
    private readonly ButtonSet<GamepadButton> _gamepadButtons = new();
    private Runtime _runtime = null!;
    private Vector2 _nextMousePosition;
    private Vector2? _clickedAt;
    private double _mouseTouchedAt;
    private Vector2 _nextScroll;
    private bool _isInterrupting;

    /// <summary>Every finger on the screen and those that left it in this frame.</summary>
    public ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(_touches);

    /// <summary>In pixels from the lower left corner; in a frame in which a button went down or up, the place where it did.</summary>
    public Vector2 MousePosition { get; private set; }

    /// <summary>Notches that the wheel turned in this frame; up and right are positive.</summary>
    public Vector2 Scroll { get; private set; }

    /// <summary>Each stick from -1 to 1 on both axes.</summary>
    public Vector2 LeftStick { get; private set; }

    public Vector2 RightStick { get; private set; }

    /// <summary>True once a mouse moved or was pressed after the last touch.</summary>
    public bool IsMouseUsed { get; private set; }

    /// <summary>Nobody has touched the mouse for a while, as those do who play with keys alone.</summary>
    public bool IsMouseResting => _runtime.Time.UnscaledNow - _mouseTouchedAt > SecondsToRest && !_mouseButtons.IsAnyHeld;

    /// <summary>True from the first touch until a mouse is used; a device that has nothing but its screen begins so.</summary>
    public bool IsTouchUsed { get; set; }

    /// <summary>True once a controller was used after the last touch, key or mouse.</summary>
    public bool IsGamepadUsed { get; private set; }

    /// <summary>True in the frame in which the window lost keyboard and mouse: nobody let go of what was held until then.</summary>
    public bool IsInterrupted { get; private set; }

    /// <summary>What is typed now may be the end of something else.</summary>
    public bool IsAnyKeyHeld => _keys.IsAnyHeld;

    /// <summary>Whoever asks after this does not hear of a key until it is pressed anew.</summary>
    public void Take(Key key) => _keys.Take(key);

    /// <summary>The same for all keys that are down.</summary>
    public void TakeKeys() => _keys.TakeAll();

    /// <summary>Somebody took the key, and it is still held.</summary>
    public bool IsTaken(Key key) => _keys.IsTaken(key);

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        runtime.Loop.On(FramePhase.Messages, Advance, order: 1000);
    }

    public bool IsHeld(Key key) => _keys.IsHeld(key);
    public bool WasPressed(Key key) => _keys.WasPressed(key);

    /// <summary>The key went down, or is held long enough to count again and again, as it does in a text.</summary>
    public bool WasStruck(Key key) => _keys.WasPressed(key) || _keys.HasRepeated(key);

    /// <summary>What is written on the key at this place, until <see cref="LayoutChanged"/>.</summary>
    public string NameOf(Key place) => _runtime.Find<IKeyboardLayout>()?.NameOf(place) ?? place.ToString();

    /// <summary>Lets a gamepad tremble for a moment, if the player has one in his hands.</summary>
    public void Pulse()
    {
        if (IsGamepadUsed)
            _runtime.Find<IRumble>()?.Pulse();
    }

    public bool IsHeld(MouseButton button) => _mouseButtons.IsHeld(button);
    public bool WasPressed(MouseButton button) => _mouseButtons.WasPressed(button);
    public bool IsHeld(GamepadButton button) => _gamepadButtons.IsHeld(button);
    public bool WasPressed(GamepadButton button) => _gamepadButtons.WasPressed(button);

    private void Advance()
    {
        _keys.Advance();
        _mouseButtons.Advance();
        _gamepadButtons.Advance();
        (MousePosition, _clickedAt) = (_clickedAt ?? _nextMousePosition, null);
        (Scroll, _nextScroll) = (_nextScroll, Vector2.Zero);
        (IsInterrupted, _isInterrupting) = (_isInterrupting, false);
        AdvanceTouches();
    }

    private void AdvanceTouches()
    {
        _touches.RemoveAll(static touch => touch.IsOver);
        foreach (ref var touch in CollectionsMarshal.AsSpan(_touches))
            touch = touch with { Phase = TouchPhase.Stationary, Delta = Vector2.Zero, DeltaTime = _runtime.Time.UnscaledDelta };

        var taken = 0;
        while (taken < _touchEvents.Count && TryApply(_touchEvents[taken]))
            taken++;

        _touchEvents.RemoveRange(0, taken);
    }

    /// <summary>Applies a change; false if it has to wait, because a finger that just landed must be seen before it leaves.</summary>
    private bool TryApply(in TouchEvent change)
    {
        var id = change.Id;
        var index = _touches.FindIndex(touch => touch.Id == id);
        if (change.Phase == TouchPhase.Began)
        {
            if (index >= 0)
                return !_touches[index].IsOver;

            _touches.Add(new Touch(id, TouchPhase.Began, change.Position, Vector2.Zero, change.Pressure, 0));
            return true;
        }

        if (index < 0)
            return true;

        var before = _touches[index];
        if (before.Phase == TouchPhase.Began && change.Phase != TouchPhase.Moved)
            return false;

        _touches[index] = before with
        {
            Phase = before.Phase == TouchPhase.Began ? TouchPhase.Began : change.Phase,
            Position = change.Position,
            Delta = before.Delta + change.Position - before.Position,
            Pressure = change.Pressure,
        };
        return true;
    }
}
