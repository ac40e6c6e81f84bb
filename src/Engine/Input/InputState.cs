using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Input;

/// <summary>The state of fingers, mouse, keyboard and gamepad in the current frame; a window or a test feeds it.</summary>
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
    private double _mouseTouchedAt;
    private Vector2 _nextScroll;
    private bool _isInterrupting;
    private GamepadLabels _gamepadLabels;

    /// <summary>Every finger on the screen and those that left it in this frame.</summary>
    public ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(_touches);

    /// <summary>Whether fingers have done more than this frame shows. The rest follows in the next ones.</summary>
    internal bool HasWaitingTouches => _touchEvents.Count > 0;

    /// <summary>
    /// The mouse's position in pixels from the lower left corner; in a frame with a press or release, the place where that happened.
    /// </summary>
    public Vector2 MousePosition { get; private set; }

    /// <summary>Notches that the wheel turned in this frame; up and right are positive.</summary>
    public Vector2 Scroll { get; private set; }

    /// <summary>Each stick from -1 to 1 on both axes.</summary>
    public Vector2 LeftStick { get; private set; }

    public Vector2 RightStick { get; private set; }

    /// <summary>True once a mouse moved or was pressed after the last touch.</summary>
    public bool IsMouseUsed { get; private set; }

    /// <summary>True when the mouse was not used for a while, as with players who use only the keyboard.</summary>
    public bool IsMouseResting => _runtime.Time.UnscaledNow - _mouseTouchedAt > SecondsToRest && !_mouseButtons.IsAnyHeld;

    /// <summary>True from the first touch until another device is used; starts as true on devices with only a touch screen.</summary>
    public bool IsTouchUsed { get; set; }

    /// <summary>True once a controller was used after the last touch, key or mouse.</summary>
    public bool IsGamepadUsed { get; private set; }

    /// <summary>True in the frame in which the window lost focus or the gamepad its connection: held keys and buttons end without being released by the player.</summary>
    public bool IsInterrupted { get; private set; }

    /// <summary>Whether any key is held; text typed now may still belong to an earlier action.</summary>
    public bool IsAnyKeyHeld => _keys.IsAnyHeld;

    /// <summary>Consumes a key: later callers see it as released until the player presses it again.</summary>
    public void Take(Key key) => _keys.Take(key);

    /// <summary>Consumes all keys that are held or were pressed in this frame.</summary>
    public void TakeKeys() => _keys.TakeAll();

    /// <summary>Whether the key was consumed and is still held.</summary>
    public bool IsTaken(Key key) => _keys.IsTaken(key);

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        runtime.Loop.On(FramePhase.Messages, Advance, order: 1000);
    }

    public bool IsHeld(Key key) => _keys.IsHeld(key);
    public bool WasPressed(Key key) => _keys.WasPressed(key);

    /// <summary>Whether the key was pressed, or repeats because it is held, as in a text field.</summary>
    public bool WasStruck(Key key) => _keys.WasPressed(key) || _keys.HasRepeated(key);

    /// <summary>The label of the key at this place, valid until <see cref="LayoutChanged"/>.</summary>
    public string NameOf(Key place) => _runtime.Find<IKeyboardLayout>()?.NameOf(place) ?? place.ToString();

    /// <summary>The label of the button at this place of the player's gamepad, valid until <see cref="LayoutChanged"/>.</summary>
    public string NameOf(GamepadButton place)
    {
        var (letters, shapes, swapped) = place switch
        {
            GamepadButton.South => ("A", "×", "B"),
            GamepadButton.East => ("B", "○", "A"),
            GamepadButton.West => ("X", "□", "Y"),
            GamepadButton.North => ("Y", "△", "X"),
            GamepadButton.LeftShoulder => ("LB", "L1", "L"),
            GamepadButton.RightShoulder => ("RB", "R1", "R"),
            GamepadButton.LeftTrigger => ("LT", "L2", "ZL"),
            GamepadButton.RightTrigger => ("RT", "R2", "ZR"),
            GamepadButton.Up => ("↑", "↑", "↑"),
            GamepadButton.Down => ("↓", "↓", "↓"),
            GamepadButton.Left => ("←", "←", "←"),
            GamepadButton.Right => ("→", "→", "→"),
            _ => ("", "", ""),
        };
        return _gamepadLabels switch { GamepadLabels.Shapes => shapes, GamepadLabels.SwappedLetters => swapped, _ => letters };
    }

    /// <summary>Vibrates the gamepad for a moment, if the player uses one.</summary>
    public void Pulse()
    {
        if (IsGamepadUsed)
            _runtime.Find<IRumble>()?.Pulse();
    }

    public bool IsHeld(MouseButton button) => _mouseButtons.IsHeld(button);
    public bool WasPressed(MouseButton button) => _mouseButtons.WasPressed(button);
    public bool IsHeld(GamepadButton button) => _gamepadButtons.IsHeld(button);
    public bool WasPressed(GamepadButton button) => _gamepadButtons.WasPressed(button);

    /// <summary>Whether a finger, the mouse, or a key or button that confirms was pressed in this frame.</summary>
    internal bool WasTapped => WasPressed(MouseButton.Left) || WasPressed(Key.Enter) || WasPressed(ConfirmButton) || _touches.Exists(static touch => touch.Phase == TouchPhase.Began);

    /// <summary>Whether the player wants to leave a screen: pressed the escape key, or B or the circle of a gamepad.</summary>
    public bool WasBackPressed => WasPressed(Key.Escape) || WasPressed(_gamepadLabels == GamepadLabels.SwappedLetters ? GamepadButton.South : GamepadButton.East);

    /// <summary>The button with which a gamepad confirms: A or the cross.</summary>
    internal GamepadButton ConfirmButton => _gamepadLabels == GamepadLabels.SwappedLetters ? GamepadButton.East : GamepadButton.South;

    private void Advance()
    {
        _keys.Advance();

        // While the game hangs, players click again and again because nothing happens. They mean it once.
        _mouseButtons.Advance(isPatient: _runtime.Time.UnscaledDelta <= _runtime.Time.LongestFrame);
        _gamepadButtons.Advance();
        MousePosition = _mouseButtons.Place ?? _nextMousePosition;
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
