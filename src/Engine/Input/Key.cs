namespace Engine.Input;

/// <summary>A key by its place on a keyboard of the common layout.</summary>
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

/// <summary>A key that went down, or repeats because it is held, with the keys that were held beside it. Letters are those written on the keys.</summary>
/// <param name="Key">The key.</param>
/// <param name="Shift">It writes a capital, or selects.</param>
/// <param name="Command">It means a command, such as copying. Together with the right Alt key it would write a sign.</param>
public readonly record struct KeyPress(Key Key, bool Shift, bool Command);
