/*
 * Translates the window's SDL events into calls on the runtime's InputState, and serves the
 * runtime as text input, clipboard, key names and rumble. The constructor registers these services
 * and subscribes to the window; then Handle receives each event and leaves fingers, keys and
 * gamepads to methods of their own. Positions change from SDL's origin at the top left to the
 * engine's at the bottom left. The fingers, held keys and current gamepad are remembered between
 * events.
 */
using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop;

/// <summary>Passes the window's input to a runtime: touch, mouse, keyboard, gamepads, input method, clipboard.</summary>
public sealed unsafe class SdlInput : ITextInputDevice, IClipboard, IKeyboardLayout, IRumble, IDisposable
{
    private const float StickRange = 32767;
    /// <summary>
    /// The part of a trigger's range beyond which it counts as a pressed button, here a raw value
    /// of about 13107.
    /// </summary>
    private const float TriggerPressed = 0.4f;

    /// <summary>
    /// The stick value, of 32767, from which on a gamepad counts as used: sticks at rest are slightly off centre, and some devices that
    /// report as gamepads never rest there.
    /// </summary>
    private const int UsedStickThreshold = 16000;

    private readonly Runtime _runtime;
    private readonly DesktopWindow _window;
    private readonly InputState _input;
    /// <summary>
    /// Maps SDL's finger IDs, which may be any 64-bit number, to the small ones that the engine
    /// gets.
    /// </summary>
    private readonly Dictionary<ulong, int> _fingers = [];
    /// <summary>
    /// The physical keys that are down, needed because several of them can stand for one Key.
    /// </summary>
    private readonly HashSet<SDL_Scancode> _heldKeys = [];

    /// <summary>The gamepad that was used last, which controls the sticks; buttons of all connected ones count.</summary>
    private SDL_Gamepad* _gamepad;

    public SdlInput(Runtime runtime, DesktopWindow window)
    {
        (_runtime, _window, _input) = (runtime, window, runtime.Get<InputState>());
        runtime.Set<ITextInputDevice>(this);
        runtime.Set<IClipboard>(this);
        runtime.Set<IKeyboardLayout>(this);
        runtime.Set<IRumble>(this);

        // SDL would otherwise also report a finger as a mouse, and a pen as a finger, so that each press would count twice.
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_TOUCH_EVENTS, "0"u8);

        // The click that brings the window to the front also presses the element under the mouse.
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1"u8);
        // Gamepad events arrive only while this subsystem runs; Dispose ends it again.
        SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
        window.EventReceived += Handle;
        _input.IsTouchUsed = !SDL_HasMouse() && HasTouchscreen();
    }

    public string Text
    {
        get => SDL_GetClipboardText() ?? "";
        set => SDL_SetClipboardText(value);
    }

    /// <summary>
    /// The letter's place gives the scan code, and the current layout gives the name. CodeOf counts
    /// from A, so the place must be a letter.
    /// </summary>
    public string NameOf(Key place) =>
        SDL_GetKeyName(SDL_GetKeyFromScancode(SdlKeys.CodeOf(place), SDL_Keymod.SDL_KMOD_NONE, key_event: true)) is { Length: > 0 } name ? name : place.ToString();

    public void Pulse()
    {
        // Somewhat less than a third of SDL's maximum of 0xFFFF.
        const ushort strength = 0x5000;
        const uint milliseconds = 40;

        // The second motor is the one for high frequencies.
        if (_gamepad != null)
            SDL_RumbleGamepad(_gamepad, 0, strength, milliseconds);
    }

    public void Start() => SDL_StartTextInput(_window.Handle);

    public void Place(Rect caret)
    {
        // The caret is in pixels from the bottom, SDL's area in window units from the top. With a
        // height of 1200, a density of 2 and a caret that ends at 300, top is 900 and y is 450.
        var density = _window.PixelDensity;
        var top = _runtime.Get<Screen>().Height - caret.Max.Y;
        var area = new SDL_Rect { x = (int)(caret.X / density), y = (int)(top / density), w = (int)(caret.Width / density), h = (int)(caret.Height / density) };
        SDL_SetTextInputArea(_window.Handle, &area, 0);
    }

    public void Stop() => SDL_StopTextInput(_window.Handle);

    public void Dispose()
    {
        _window.EventReceived -= Handle;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
    }

    private static bool HasTouchscreen()
    {
        int count;
        // SDL allocates the list for the caller, who must free it; only the count matters here.
        SDL_free(SDL_GetTouchDevices(&count));
        return count > 0;
    }

    private void Handle(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_FINGER_DOWN or SDL_EventType.SDL_EVENT_FINGER_MOTION or SDL_EventType.SDL_EVENT_FINGER_UP or SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                HandleFinger(e.tfinger);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                _input.SetMousePosition(ToPixels(e.motion.x, e.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                // The position goes first, so that the press counts where it happened even if no
                // motion was reported before it.
                _input.SetMousePosition(ToPixels(e.button.x, e.button.y));
                if (SdlKeys.ButtonOf(e.button.button) is { } button)
                    _input.SetButton(button, e.button.down);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                _input.AddScroll(new Vector2(e.wheel.x, e.wheel.y));
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                HandleKey(e.key);
                break;
            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                _input.TypeText(e.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_TEXT_EDITING:
                _input.SetComposition(e.edit.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                // Keys released while another window has the focus are not reported here, so they
                // would stay down. _heldKeys must be emptied along with the input, or a stale
                // Shift would keep the other one from being released.
                _input.ReleaseAll();
                _heldKeys.Clear();
                break;
            case SDL_EventType.SDL_EVENT_KEYMAP_CHANGED:
                _input.ChangeLayout();
                break;
            default:
                HandleGamepad(e);
                break;
        }
    }

    private void HandleKey(in SDL_KeyboardEvent e)
    {
        // The scan code tells the key's place, e.key what the layout has there; SetKey gets both.
        var key = SdlKeys.KeyOf(e.scancode);
        if (e.down)
            _heldKeys.Add(e.scancode);
        else
            _heldKeys.Remove(e.scancode);

        // Shift and Enter exist twice: such a key is released when both are.
        var isDown = e.down || (key != Key.None && _heldKeys.Any(code => SdlKeys.KeyOf(code) == key));
        // Key.None is exempt from the rule above, as keys that share it have nothing to do with
        // each other.
        _input.SetKey(key, isDown, SdlKeys.WrittenOn(e.key, key));
    }

    private void HandleFinger(in SDL_TouchFingerEvent e)
    {
        // macOS also reports fingers on the trackpad, which already move the mouse.
        if (e.touchID == SDL_MOUSE_TOUCHID)
            return;

        var finger = (ulong)e.fingerID;
        if (!_fingers.TryGetValue(finger, out var id))
        {
            // A new finger starts with id 0 and takes the lowest free number. If 0 and 1 are down
            // and 0 is lifted, the next finger is 0 again.
            while (_fingers.ContainsValue(id))
                id++;

            _fingers[finger] = id;
        }

        var screen = _runtime.Get<Screen>();
        var phase = e.type switch
        {
            SDL_EventType.SDL_EVENT_FINGER_DOWN => TouchPhase.Began,
            SDL_EventType.SDL_EVENT_FINGER_MOTION => TouchPhase.Moved,
            SDL_EventType.SDL_EVENT_FINGER_UP => TouchPhase.Ended,
            _ => TouchPhase.Canceled,
        };
        // SDL gives fingers as fractions of the window from the top: y = 0.25 at a height of 800
        // becomes 600.
        _input.SetTouch(id, phase, new Vector2(e.x * screen.Width, (1 - e.y) * screen.Height), e.pressure);
        // Relies on Ended and Canceled coming after the other phases. The id becomes free only
        // once the end is reported.
        if (phase >= TouchPhase.Ended)
            _fingers.Remove(finger);
    }

    private void HandleGamepad(in SDL_Event e)
    {
        switch (e.Type)
        {
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                // SDL reports buttons and sticks only of gamepads that are open.
                SDL_OpenGamepad(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_REMOVED when SDL_GetGamepadFromID(e.gdevice.which) is var gone && gone != null:
                if (gone == _gamepad)
                {
                    // Must be forgotten before it is closed, because Axis would otherwise read
                    // from a closed gamepad.
                    _gamepad = null;
                    _input.ReleaseGamepad();
                }

                SDL_CloseGamepad(gone);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                // Only a press makes a gamepad the current one; letting go of a button on another
                // does not.
                if (e.gbutton.down)
                    Take(SDL_GetGamepadFromID(e.gbutton.which));

                _input.SetButton(SdlKeys.ButtonOf(e.gbutton.Button), e.gbutton.down);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                var gamepad = SDL_GetGamepadFromID(e.gaxis.which);
                // Without a current gamepad any motion will do; otherwise it takes about half the
                // range. The cast matters, since Math.Abs throws for the short -32768.
                if (_gamepad == null || Math.Abs((int)e.gaxis.value) > UsedStickThreshold)
                    Take(gamepad);

                // Slight motion of other gamepads must not disturb the current one's sticks.
                if (gamepad == _gamepad)
                    ReadSticks();
                break;
        }
    }

    private void Take(SDL_Gamepad* gamepad)
    {
        if (gamepad == _gamepad)
            return;

        _gamepad = gamepad;
        // Replaces the previous gamepad's values at once, without waiting for the new one to move.
        ReadSticks();
        if (gamepad != null)
            _input.SetGamepadLabels(SdlKeys.LabelsOf(gamepad));
    }

    private void ReadSticks()
    {
        _input.SetSticks(
            Stick(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY),
            Stick(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTX, SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY));
        _input.SetButton(GamepadButton.LeftTrigger, Axis(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER) > TriggerPressed);
        _input.SetButton(GamepadButton.RightTrigger, Axis(SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER) > TriggerPressed);
    }

    /// <summary>
    /// SDL's vertical axis grows downwards, the engine's upwards.
    /// </summary>
    private Vector2 Stick(SDL_GamepadAxis x, SDL_GamepadAxis y) => new(Axis(x), -Axis(y));

    /// <summary>
    /// The raw minimum is -32768, which divided by 32767 would fall just below -1.
    /// </summary>
    private float Axis(SDL_GamepadAxis axis) => _gamepad == null ? 0 : Math.Clamp(SDL_GetGamepadAxis(_gamepad, axis) / StickRange, -1, 1);

    private Vector2 ToPixels(float x, float y)
    {
        var density = _window.PixelDensity;
        // With a density of 2 and a height of 1200, y = 100 becomes 1000.
        return new Vector2(x * density, _runtime.Get<Screen>().Height - y * density);
    }
}
