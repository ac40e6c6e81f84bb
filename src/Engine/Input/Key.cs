namespace Engine.Input;

/// <summary>A key by its place on a US keyboard.</summary>
public enum Key
{
    None,
    A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
    Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
    Up, Down, Left, Right, Home, End, PageUp, PageDown,
    Enter, Escape, Space, Tab, Backspace, Delete,
    Shift, Control, Alt, Command,
    F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
}

/// <summary>A key that was pressed or repeats, with the modifier keys that were held. Letters are those of the keyboard layout.</summary>
/// <param name="Key">The key.</param>
/// <param name="Shift">Shift is held: the key writes a capital letter, or extends a selection.</param>
/// <param name="Command">
/// Control or Command is held for a shortcut, such as copying. Together with the right Alt key it would write a character instead.
/// </param>
public readonly record struct KeyPress(Key Key, bool Shift, bool Command);
