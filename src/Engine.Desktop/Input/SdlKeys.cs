/*
 * Translates SDL's codes to the engine's by fixed tables and ranges, without any state. KeyOf goes
 * by a key's place, WrittenOn by the sign that the layout has there, and SdlInput reports both for
 * each key event. On a French layout, the key at the place of Q is Key.Q for the first and Key.A
 * for the second. CodeOf leads back from a letter to its place.
 */
using Engine.Input;
using SDL;

namespace Engine.Desktop;

/// <summary>Converts SDL's keys and buttons to those of the engine.</summary>
internal static class SdlKeys
{
    /// <summary>
    /// The keys outside the consecutive ranges in KeyOf. Digit 0 is among them because its scan
    /// code follows that of 9. Left and right modifiers and both Enter keys share a Key, so
    /// SdlInput has to track which of the two is held.
    /// </summary>
    private static readonly Dictionary<SDL_Scancode, Key> Keys = new()
    {
        [SDL_Scancode.SDL_SCANCODE_0] = Key.Digit0,
        [SDL_Scancode.SDL_SCANCODE_UP] = Key.Up,
        [SDL_Scancode.SDL_SCANCODE_DOWN] = Key.Down,
        [SDL_Scancode.SDL_SCANCODE_LEFT] = Key.Left,
        [SDL_Scancode.SDL_SCANCODE_RIGHT] = Key.Right,
        [SDL_Scancode.SDL_SCANCODE_HOME] = Key.Home,
        [SDL_Scancode.SDL_SCANCODE_END] = Key.End,
        [SDL_Scancode.SDL_SCANCODE_PAGEUP] = Key.PageUp,
        [SDL_Scancode.SDL_SCANCODE_PAGEDOWN] = Key.PageDown,
        [SDL_Scancode.SDL_SCANCODE_RETURN] = Key.Enter,
        [SDL_Scancode.SDL_SCANCODE_KP_ENTER] = Key.Enter,
        [SDL_Scancode.SDL_SCANCODE_ESCAPE] = Key.Escape,
        [SDL_Scancode.SDL_SCANCODE_SPACE] = Key.Space,
        [SDL_Scancode.SDL_SCANCODE_TAB] = Key.Tab,
        [SDL_Scancode.SDL_SCANCODE_BACKSPACE] = Key.Backspace,
        [SDL_Scancode.SDL_SCANCODE_DELETE] = Key.Delete,
        [SDL_Scancode.SDL_SCANCODE_LSHIFT] = Key.Shift,
        [SDL_Scancode.SDL_SCANCODE_RSHIFT] = Key.Shift,
        [SDL_Scancode.SDL_SCANCODE_LCTRL] = Key.Control,
        [SDL_Scancode.SDL_SCANCODE_RCTRL] = Key.Control,
        [SDL_Scancode.SDL_SCANCODE_LALT] = Key.Alt,
        [SDL_Scancode.SDL_SCANCODE_RALT] = Key.Alt,
        [SDL_Scancode.SDL_SCANCODE_LGUI] = Key.Command,
        [SDL_Scancode.SDL_SCANCODE_RGUI] = Key.Command,
    };

    /// <summary>
    /// The last character of the block Latin Extended-B, U+024F; SDL's codes for printable signs
    /// are Unicode. The comma at the place of M on a French layout lies below this limit, so
    /// WrittenOn returns Key.None. Cyrillic letters lie above it, so the letter of the place
    /// remains.
    /// </summary>
    private const SDL_Keycode LastLatin = (SDL_Keycode)'ɏ';

    /// <summary>
    /// The sums need the letters, digits 1 to 9 and function keys to be consecutive in both enums:
    /// the scan code of C is 2 after that of A and gives Key.A + 2. A code found nowhere gives the
    /// default value of Key.
    /// </summary>
    public static Key KeyOf(SDL_Scancode code) => code switch
    {
        >= SDL_Scancode.SDL_SCANCODE_A and <= SDL_Scancode.SDL_SCANCODE_Z => Key.A + (code - SDL_Scancode.SDL_SCANCODE_A),
        >= SDL_Scancode.SDL_SCANCODE_1 and <= SDL_Scancode.SDL_SCANCODE_9 => Key.Digit1 + (code - SDL_Scancode.SDL_SCANCODE_1),
        >= SDL_Scancode.SDL_SCANCODE_F1 and <= SDL_Scancode.SDL_SCANCODE_F12 => Key.F1 + (code - SDL_Scancode.SDL_SCANCODE_F1),
        _ => Keys.GetValueOrDefault(code),
    };

    /// <summary>The scan code of a letter on the US layout.</summary>
    public static SDL_Scancode CodeOf(Key letter) => SDL_Scancode.SDL_SCANCODE_A + (letter - Key.A);

    /// <summary>
    /// The letter that the layout has on a key. If the layout has another Latin character in the place of a letter, the result is none; if
    /// it has no Latin letters at all, the result is the letter of the US layout.
    /// </summary>
    public static Key WrittenOn(SDL_Keycode sign, Key place) => sign switch
    {
        >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(sign - SDL_Keycode.SDLK_A),
        > SDL_Keycode.SDLK_SPACE and <= LastLatin and not SDL_Keycode.SDLK_DELETE when place is >= Key.A and <= Key.Z => Key.None,
        _ => place,
    };

    /// <summary>
    /// Null for further buttons, such as those at the side of a mouse, which SdlInput then ignores.
    /// </summary>
    public static MouseButton? ButtonOf(byte button) => button switch
    {
        1 => MouseButton.Left,
        2 => MouseButton.Middle,
        3 => MouseButton.Right,
        _ => null,
    };

    /// <summary>
    /// Goes by a button's position, not its label: South is the lowest of the four whatever is
    /// printed on it.
    /// </summary>
    public static GamepadButton ButtonOf(SDL_GamepadButton button) => button switch
    {
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => GamepadButton.South,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST => GamepadButton.East,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_WEST => GamepadButton.West,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_NORTH => GamepadButton.North,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_LEFT_SHOULDER => GamepadButton.LeftShoulder,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_RIGHT_SHOULDER => GamepadButton.RightShoulder,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => GamepadButton.Up,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => GamepadButton.Down,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => GamepadButton.Left,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => GamepadButton.Right,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_START => GamepadButton.Start,
        SDL_GamepadButton.SDL_GAMEPAD_BUTTON_BACK => GamepadButton.Back,
        _ => GamepadButton.None,
    };

    /// <summary>
    /// The label of the lowest button is enough to tell the styles apart: a cross means shapes, and
    /// a B there means that A and B have changed places. Unknown labels count as ordinary letters.
    /// </summary>
    public static unsafe GamepadLabels LabelsOf(SDL_Gamepad* gamepad) => SDL3.SDL_GetGamepadButtonLabel(gamepad, SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH) switch
    {
        SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_CROSS => GamepadLabels.Shapes,
        SDL_GamepadButtonLabel.SDL_GAMEPAD_BUTTON_LABEL_B => GamepadLabels.SwappedLetters,
        _ => GamepadLabels.Letters,
    };
}
