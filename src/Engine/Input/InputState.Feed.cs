using System.Numerics;

namespace Engine.Input;

public sealed partial class InputState
{
    /// <summary>How far a stick (0 to 1) must move to count as used; sticks at rest may be slightly off centre.</summary>
    private const float UsedStickThreshold = 0.5f;

    private bool _shift;
    private bool _command;
    private bool _alt;

    /// <summary>Raised for text that the keyboard or an input method completed.</summary>
    public event Action<string>? Typed;

    /// <summary>Raised for every key press at once and in order with <see cref="Typed"/>, also for several in one frame.</summary>
    public event Action<KeyPress>? KeyPressed;

    /// <summary>Raised when the labels of the keys change, for example with the language, or those of the gamepad with the gamepad.</summary>
    public event Action? LayoutChanged;

    /// <summary>The unfinished text of an input method.</summary>
    public string Composition { get; private set; } = "";

    /// <summary>Reports a finger. The change shows in the next frame, or later if an earlier change of the finger must be seen first.</summary>
    public void SetTouch(int id, TouchPhase phase, Vector2 position, float pressure = 1)
    {
        (IsMouseUsed, IsTouchUsed, IsGamepadUsed) = (false, true, false);
        _touchEvents.Add(new TouchEvent(id, phase, position, pressure));
    }

    public void SetMousePosition(Vector2 position)
    {
        (IsMouseUsed, IsTouchUsed, IsGamepadUsed) = (true, false, false);
        (_nextMousePosition, _mouseTouchedAt) = (position, _runtime.Time.UnscaledNow);
    }

    public void SetButton(MouseButton button, bool isDown)
    {
        (IsMouseUsed, IsTouchUsed, IsGamepadUsed) = (true, false, false);
        _mouseTouchedAt = _runtime.Time.UnscaledNow;
        _mouseButtons.Set(button, isDown, _nextMousePosition);
    }

    public void AddScroll(Vector2 notches) => _nextScroll += notches;

    /// <summary>Reports a key that was pressed, repeats because it is held, or was released.</summary>
    /// <param name="key">Its place on the keyboard; none for a key that the game does not use.</param>
    /// <param name="isDown">Whether it is held now.</param>
    /// <param name="written">The key that the layout has at this place, if it differs; shortcuts such as copy and paste use it.</param>
    public void SetKey(Key key, bool isDown, Key? written = null)
    {
        // While an input method composes text, key presses belong to it.
        if (isDown && Composition.Length > 0 && key is not (Key.Shift or Key.Control or Key.Command or Key.Alt))
            return;

        if (key != Key.None)
            _keys.Set(key, isDown);

        IsGamepadUsed &= !isDown;
        IsTouchUsed &= !isDown || key == Key.None;
        if (key == Key.Shift)
            _shift = isDown;
        else if (key is Key.Control or Key.Command)
            _command = isDown;
        else if (key == Key.Alt)
            _alt = isDown;
        else if (isDown)
            KeyPressed?.Invoke(new KeyPress(written ?? key, _shift, Command: _command && !_alt));
    }

    public void SetButton(GamepadButton button, bool isDown)
    {
        _gamepadButtons.Set(button, isDown);
        NoteGamepad(isDown);
    }

    public void SetSticks(Vector2 left, Vector2 right)
    {
        (LeftStick, RightStick) = (left, right);
        NoteGamepad(MathF.Max(left.Length(), right.Length()) > UsedStickThreshold);
    }

    private void NoteGamepad(bool isUsed)
    {
        IsGamepadUsed |= isUsed;
        IsTouchUsed &= !isUsed;
    }

    public void TypeText(string text)
    {
        Composition = "";
        Typed?.Invoke(text);
    }

    public void ChangeLayout() => LayoutChanged?.Invoke();

    /// <summary>Reports what is printed on the gamepad that the player uses now.</summary>
    public void SetGamepadLabels(GamepadLabels labels)
    {
        if (_gamepadLabels == labels)
            return;

        _gamepadLabels = labels;
        ChangeLayout();
    }

    public void SetComposition(string text) => Composition = text;

    /// <summary>Releases all buttons of the gamepad, for example when its battery is empty.</summary>
    public void ReleaseGamepad()
    {
        _isInterrupting = true;
        _gamepadButtons.ReleaseAll();
        SetSticks(Vector2.Zero, Vector2.Zero);
    }

    /// <summary>Releases all keys, buttons and fingers, for example when the window loses focus.</summary>
    public void ReleaseAll()
    {
        ReleaseGamepad();
        _keys.ReleaseAll();
        _shift = _command = _alt = false;
        Composition = "";
        _mouseButtons.ReleaseAll();
        for (var i = _touchEvents.Count - 1; i >= 0; i--)
        {
            if (_touchEvents[i] is { Phase: TouchPhase.Began } landed)
                _touchEvents.Add(landed with { Phase = TouchPhase.Canceled });
        }

        foreach (var touch in _touches)
            _touchEvents.Add(new TouchEvent(touch.Id, TouchPhase.Canceled, touch.Position, 0));
    }
}
