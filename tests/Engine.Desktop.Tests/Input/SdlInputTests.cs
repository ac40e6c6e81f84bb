/*
 * Checks how SDL's events become the state that a game reads from InputState. Each test has its
 * own runtime and an offscreen window of 400 by 200. Helpers put key, mouse and touch events into
 * SDL's queue, or move virtual gamepads that SDL treats like real ones. Nothing shows in the input
 * until RunFrame has handled the events, so a frame comes between cause and assertion. Gamepads
 * belong to the whole process, so a test detaches those that it has plugged in.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Engine.Input;
using SDL;
using static SDL.SDL3;

namespace Engine.Desktop.Tests.Input;

public sealed class SdlInputTests : IDisposable
{
    /// <summary>The gamepad that trembles, by the number that it was plugged in with.</summary>
    private static nint _runningMotor;

    /// <summary>
    /// Not headless, since the input under test comes by way of a window.
    /// </summary>
    private readonly Runtime _runtime = new(new RuntimeOptions { Headless = false });
    private readonly DesktopHost _host;
    private readonly InputState _input;

    public SdlInputTests()
    {
        _host = new DesktopHost(_runtime, new WindowOptions { Width = 400, Height = 200, Offscreen = true });
        _input = _runtime.Get<InputState>();
    }

    /// <summary>
    /// The host was built on the runtime and therefore goes first.
    /// </summary>
    public void Dispose()
    {
        _host.Dispose();
        _runtime.Dispose();
    }

    [Fact]
    public void FingersGetSmallIdsAndPixelsFromTheLowerLeft()
    {
        Finger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 900, 0.25f, 0.25f);
        Finger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 7000, 0.5f, 0.5f);
        _host.RunFrame(0.01);
        // SDL counts from 0 to 1 and from the top, the input in pixels from the bottom. For the
        // first finger that gives 0.25 × 400 = 100 and (1 − 0.25) × 200 = 150. The large ids 900
        // and 7000 become 0 and 1.
        Assert.Equal([(0, new Vector2(100, 150)), (1, new Vector2(200, 100))], _input.Touches.ToArray().Select(touch => (touch.Id, touch.Position)));

        Finger(SDL_EventType.SDL_EVENT_FINGER_UP, 900, 0.25f, 0.25f);
        // This frame completes the lifting, so that id 0 is free when the next finger comes.
        _host.RunFrame(0.01);
        Finger(SDL_EventType.SDL_EVENT_FINGER_DOWN, 8000, 0.75f, 0.75f);
        _host.RunFrame(0.01);
        // The new finger takes the freed id 0 but stands behind the older one: the order is that
        // of arrival, not of ids.
        Assert.Equal([(1, TouchPhase.Stationary), (0, TouchPhase.Began)], _input.Touches.ToArray().Select(touch => (touch.Id, touch.Phase)));
    }

    [Fact]
    public void KeysAndMouseArriveUntilTheWindowLosesThem()
    {
        var key = new SDL_Event { key = new SDL_KeyboardEvent { type = SDL_EventType.SDL_EVENT_KEY_DOWN, scancode = SDL_Scancode.SDL_SCANCODE_W, down = true } };
        var click = new SDL_Event { button = new SDL_MouseButtonEvent { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, button = 3, down = true, x = 10, y = 20 } };
        Push(key);
        Push(click);
        _host.RunFrame(0.01);
        Assert.True(_input.WasPressed(Key.W) && _input.IsHeld(MouseButton.Right));
        // 20 pixels from the top are 200 − 20 = 180 from the bottom.
        Assert.Equal(new Vector2(10, 180), _input.MousePosition);

        // No release events follow, so the loss of focus alone has to let go of everything.
        // Otherwise the key would seem stuck.
        Push(new SDL_Event { window = new SDL_WindowEvent { type = SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST } });
        _host.RunFrame(0.01);
        Assert.False(_input.IsHeld(Key.W) || _input.IsHeld(MouseButton.Right));
    }

    [Fact]
    public void AKeyThatRepeatsIsHeldAndPressedOnce()
    {
        var presses = 0;
        for (var i = 0; i < 5; i++)
        {
            // Only the first event is a fresh press. The other four are marked as repeats, as when
            // a key is kept down.
            Strike(SDL_Scancode.SDL_SCANCODE_M, SDL_Keycode.SDLK_M, isDown: true, repeats: i > 0);
            _host.RunFrame(0.01);
            // A repeat counts as a strike, which text input needs, but not as another press.
            Assert.True(_input.IsHeld(Key.M) && _input.WasStruck(Key.M));
            presses += _input.WasPressed(Key.M) ? 1 : 0;
        }

        Assert.Equal(1, presses);
    }

    [Fact]
    public void OneOfTwoShiftKeysIsStillHeldWhenTheOtherIsLetGo()
    {
        // Both keys are the same Key.Shift to the game. A single flag would be cleared by the
        // first release, although the right key is still down.
        Strike(SDL_Scancode.SDL_SCANCODE_LSHIFT, SDL_Keycode.SDLK_LSHIFT, isDown: true);
        Strike(SDL_Scancode.SDL_SCANCODE_RSHIFT, SDL_Keycode.SDLK_RSHIFT, isDown: true);
        Strike(SDL_Scancode.SDL_SCANCODE_LSHIFT, SDL_Keycode.SDLK_LSHIFT, isDown: false);
        _host.RunFrame(0.01);
        Assert.True(_input.IsHeld(Key.Shift));

        Strike(SDL_Scancode.SDL_SCANCODE_RSHIFT, SDL_Keycode.SDLK_RSHIFT, isDown: false);
        _host.RunFrame(0.01);
        Assert.False(_input.IsHeld(Key.Shift));
    }

    /// <summary>Held keys go by their place on the keyboard, key presses by the letter that the player's layout has there.</summary>
    [Theory]
    [InlineData(SDL_Scancode.SDL_SCANCODE_Q, SDL_Keycode.SDLK_A, Key.A)] // French
    [InlineData(SDL_Scancode.SDL_SCANCODE_PERIOD, SDL_Keycode.SDLK_V, Key.V)] // Dvorak
    [InlineData(SDL_Scancode.SDL_SCANCODE_V, SDL_Keycode.SDLK_PERIOD, Key.None)] // Bépo
    [InlineData(SDL_Scancode.SDL_SCANCODE_X, (SDL_Keycode)'ç', Key.None)]
    [InlineData(SDL_Scancode.SDL_SCANCODE_V, (SDL_Keycode)'м', Key.V)] // Russian
    [InlineData(SDL_Scancode.SDL_SCANCODE_LEFT, SDL_Keycode.SDLK_LEFT, Key.Left)]
    public void TextGoesByWhatIsWrittenOnTheKeys(SDL_Scancode place, SDL_Keycode sign, Key expected)
    {
        // A sign that is a Latin letter decides by itself, wherever it lies. The Cyrillic letter
        // falls back to the place, hence V, while the period and "ç" give None instead of the
        // letter that their place has elsewhere.
        var heard = new List<Key>();
        _input.KeyPressed += press => heard.Add(press.Key);
        Strike(place, sign, isDown: true);
        _host.RunFrame(0.01);
        Assert.Equal([expected], heard);
    }

    [Fact]
    public void AnotherGamepadTakesOverFromOneThatIsUnplugged()
    {
        var (first, second) = (PlugIn(), PlugIn());
        _host.RunFrame(0.01);
        SDL_DetachVirtualJoystick(first);
        _host.RunFrame(0.01);
        Press(second);
        _host.RunFrame(0.01);
        // Detached before the assertion, so that a failure leaves no gamepad behind. No frame
        // follows, so the input still shows the pressed button.
        SDL_DetachVirtualJoystick(second);

        Assert.True(_input.IsHeld(GamepadButton.South));
    }

    [Fact]
    public void OfTwoGamepadsTheOneThatIsPlayedCounts()
    {
        var (first, second) = (PlugIn(), PlugIn());
        _host.RunFrame(0.01);
        Push(first, short.MaxValue);
        _host.RunFrame(0.01);
        Assert.Equal(1, _input.LeftStick.X, 0.01f);

        // A gamepad that lies on the table sends small movements.
        Push(second, 900);
        _host.RunFrame(0.01);
        Assert.Equal(1, _input.LeftStick.X, 0.01f);

        Push(second, short.MinValue);
        _host.RunFrame(0.01);
        Assert.Equal(-1, _input.LeftStick.X, 0.01f);

        SDL_DetachVirtualJoystick(second);
        _host.RunFrame(0.01);
        // The first gamepad's stick was never moved back from full, yet it does not take over
        // merely because the second is gone.
        Assert.Equal(0, _input.LeftStick.X);
        SDL_DetachVirtualJoystick(first);
    }

    [Fact]
    public void OnlyTheGamepadInHandTrembles()
    {
        // The numbers must not be 0, because 0 stands for no running motor.
        var (first, second) = (PlugIn(motor: 1), PlugIn(motor: 2));
        _host.RunFrame(0.01);
        Press(second);
        _host.RunFrame(0.01);
        _input.Pulse();
        Assert.Equal(2, _runningMotor);

        SDL_DetachVirtualJoystick(second);
        _host.RunFrame(0.01);
        // Clears the 2 from the first pulse, so that the assertion sees only what the next one
        // does.
        _runningMotor = 0;
        _input.Pulse();
        // The remaining gamepad has not been played, so it must stay still.
        Assert.Equal(0, _runningMotor);
        SDL_DetachVirtualJoystick(first);
    }

    /// <summary>
    /// The motor number travels as userdata and comes back as the first argument of Rumble, which
    /// tells the gamepads apart. The caller has to detach the returned id.
    /// </summary>
    private static unsafe SDL_JoystickID PlugIn(nint motor = 0)
    {
        var gamepad = new SDL_VirtualJoystickDesc
        {
            version = (uint)sizeof(SDL_VirtualJoystickDesc),
            type = (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
            naxes = 6,
            nbuttons = 15,
            userdata = motor,
            Rumble = &Rumble,
        };
        return SDL_AttachVirtualJoystick(&gamepad);
    }

    /// <summary>
    /// SDL calls this as a C function, so it has to be static, and its result has to go into a
    /// static field. Two strengths of zero mean stop. Their sum is an int and cannot overflow.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static SDLBool Rumble(nint motor, ushort low, ushort high)
    {
        _runningMotor = low + high > 0 ? motor : 0;
        return true;
    }

    /// <summary>
    /// Button 0 is the south one. It is not released again, so it stays down until the gamepad is
    /// detached.
    /// </summary>
    private static unsafe void Press(SDL_JoystickID gamepad)
    {
        var opened = SDL_OpenJoystick(gamepad);
        SDL_SetJoystickVirtualButton(opened, 0, true);
        // Makes SDL turn the new state into events, which the next frame then handles.
        SDL_UpdateJoysticks();
        SDL_CloseJoystick(opened);
    }

    /// <summary>
    /// Axis 0 is the left stick's horizontal one, from −32,768 on the left to 32,767 on the right.
    /// </summary>
    private static unsafe void Push(SDL_JoystickID gamepad, short stick)
    {
        var opened = SDL_OpenJoystick(gamepad);
        SDL_SetJoystickVirtualAxis(opened, 0, stick);
        SDL_UpdateJoysticks();
        SDL_CloseJoystick(opened);
    }

    /// <summary>
    /// x and y are shares of the window from 0 to 1, measured from the upper left.
    /// </summary>
    private static void Finger(SDL_EventType type, ulong id, float x, float y) =>
        Push(new SDL_Event { tfinger = new SDL_TouchFingerEvent { type = type, fingerID = (SDL_FingerID)id, x = x, y = y, pressure = 1 } });

    /// <summary>
    /// place is where the key lies, and sign is what the player's layout has written on it. Tests
    /// can set them apart to play a foreign keyboard.
    /// </summary>
    private static void Strike(SDL_Scancode place, SDL_Keycode sign, bool isDown, bool repeats = false) =>
        Push(new SDL_Event { key = new SDL_KeyboardEvent { type = isDown ? SDL_EventType.SDL_EVENT_KEY_DOWN : SDL_EventType.SDL_EVENT_KEY_UP, scancode = place, key = sign, down = isDown, repeat = repeats } });

    /// <summary>
    /// SDL copies the event into its queue, so a pointer to the parameter is enough.
    /// </summary>
    private static unsafe void Push(SDL_Event e) => SDL_PushEvent(&e);
}
