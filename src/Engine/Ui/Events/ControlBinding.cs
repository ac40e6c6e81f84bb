using System.Numerics;
using Engine.Input;
using Engine.Rendering;

namespace Engine.Ui;

/// <summary>Operates an on-screen control by keyboard, mouse and gamepad, through a simulated finger.</summary>
public sealed partial class ControlBinding : UiBehaviour, IScreenControl, IDragHandler
{
    [Dependency] private partial EventSystem Events { get; }
    [Dependency] private partial InputState Input { get; }
    [Dependency] private partial Screen Screen { get; }

    private const float DeadZone = 0.25f;
    private const int FirstId = 1000;
    private const float ShortestAimSquared = 1e-4f;

    /// <summary>When the mouse is nearer to the player's character than this, in world units, the stick is hardly pushed.</summary>
    private const float HomeRadius = 0.35f;
    private const float HomePush = 0.05f;

    /// <summary>
    /// How fast a thumb brings a gamepad's stick back to its centre, at most, in full pushes per second. A released stick springs back faster.
    /// </summary>
    private const float FastestReturn = 5;

    /// <summary>
    /// Share of the reach that a gamepad's aim has in advance. Near the centre, where a light push would end, an aim is cancelled.
    /// </summary>
    private const float AimAdvance = 0.3f;

    [Field] private ControlSource _source;
    [Field] private MouseButton? _mouseButton;
    [Field] private RectTransform? _center;
    [Field] private float _reach = 200;

    private PointerEvent? _finger;

    /// <summary>The last position to which the player moved the stick, and its time.</summary>
    private (Vector2 Stick, double Time) _held;

    [Field] public Key Key { get; private set; }
    [Field] public GamepadButton GamepadButton { get; private set; }

    /// <summary>The mouse button that operates the control wherever the mouse is; null for none.</summary>
    public MouseButton? Click => _mouseButton;

    /// <summary>Whether the control moves the player, by four keys or the left stick.</summary>
    public bool IsForWalking => _source == ControlSource.Move;

    /// <summary>
    /// The vector from the player's character to the mouse, in world units; if null, the mouse aims from the middle of the screen.
    /// </summary>
    public Vector2? MouseAim { get; set; }

    /// <summary>Whether a mouse click on the control operates it, unless the left mouse button operates it anywhere.</summary>
    [Field] public bool IsClickable { get; set; }

    /// <summary>Whether the mouse aims the control; its stick is then fully pushed.</summary>
    public bool IsMouseAiming { get; private set; }

    public bool Meets(MouseButton button) => IsClickable && button == MouseButton.Left && _mouseButton != MouseButton.Left;

    /// <summary>Keeps a finger that slides while it taps. A button on a stick would otherwise lose it to the stick, which would aim.</summary>
    public void OnDrag(PointerEvent pointer)
    {
    }

    protected override void Update()
    {
        var isTyping = Events.IsTyping;
        var stick = WithoutSpring(Steady(_source == ControlSource.Move ? Input.LeftStick : Input.RightStick));
        var direction = DirectionOf(Input, stick, isTyping);
        var isHeld = Events.Enabled && IsHeld(Input, direction, isTyping);
        if (isHeld && _finger is not { IsDown: true })
        {
            if (IsOnElement(Events, Input))
                return;

            _finger = Events.PressOn(SceneObject, FirstId + InstanceId, CenterOnScreen);
        }

        IsMouseAiming = _finger is { IsDown: true } && CanMouseAim && stick == Vector2.Zero;
        if (_finger is not { IsDown: true } finger)
            return;

        if (direction != Vector2.Zero || _source == ControlSource.Move || IsMouseAiming || Input.IsGamepadUsed)
        {
            var push = IsMouseAiming && MouseAim is { } aim && aim.Length() < HomeRadius ? HomePush : 1;
            Events.MoveTo(finger, CenterOnScreen + direction * push * _reach * ScreenScale.Of(Screen));
        }

        // A player who starts to type, or whose window loses the focus, has not released the control on purpose: cancel it.
        if (!isHeld)
            Events.LetGo(finger, Input.IsInterrupted || isTyping || !Events.Enabled);
    }

    protected override void OnDisable()
    {
        if (_finger is { IsDown: true } finger)
            Events.LetGo(finger, isCanceled: true);
    }

    private bool CanMouseAim => Input is { IsMouseUsed: true, IsMouseResting: false };

    private Vector2 CenterOnScreen
    {
        get
        {
            var center = _center.Exists() ? _center : RectTransform;
            var world = center.TransformPoint(new Vector3(center.Rect.Center, 0));
            return CanvasPoints.ToScreen(this, world);
        }
    }

    /// <summary>
    /// Leaves out what a released stick does by itself: it springs back, and swings beyond its centre. An aim stays for a moment, so that a
    /// player who releases stick and button almost together shoots in the aimed direction. An animal that stops does not turn round.
    /// </summary>
    private Vector2 WithoutSpring(Vector2 stick)
    {
        var now = Runtime.Current.Time.UnscaledNow;
        if (stick.Length() >= _held.Stick.Length() - FastestReturn * (float)(now - _held.Time))
            _held = (stick, now);

        return _source != ControlSource.Move ? _held.Stick : Vector2.Dot(stick, _held.Stick) > 0 ? stick : Vector2.Zero;
    }

    private Vector2 DirectionOf(InputState input, Vector2 stick, bool isTyping)
    {
        if (_source == ControlSource.Move)
        {
            var keys = new Vector2(
                Pressed(input, Key.D, Key.Right) - Pressed(input, Key.A, Key.Left),
                Pressed(input, Key.W, Key.Up) - Pressed(input, Key.S, Key.Down));
            return keys != Vector2.Zero && !isTyping ? Vector2.Normalize(keys) : stick;
        }

        if (stick != Vector2.Zero)
            return Vector2.Lerp(stick, Vector2.Normalize(stick), AimAdvance);
        if (!CanMouseAim)
            return Vector2.Zero;

        var aim = MouseAim ?? input.MousePosition - Screen.Size / 2;
        return aim.LengthSquared() > ShortestAimSquared ? Vector2.Normalize(aim) : Vector2.Zero;
    }

    /// <summary>Whether a key or button is held; a press shorter than a frame counts too.</summary>
    private bool IsHeld(InputState input, Vector2 direction, bool isTyping) =>
        _source == ControlSource.Move && direction != Vector2.Zero
        || _source == ControlSource.Aim && Steady(input.RightStick) != Vector2.Zero
        || Key != Key.None && !isTyping && (input.IsHeld(Key) || input.WasPressed(Key))
        || IsMouseButtonHeld(input)
        || GamepadButton != GamepadButton.None && (input.IsHeld(GamepadButton) || input.WasPressed(GamepadButton));

    private bool IsMouseButtonHeld(InputState input) => _mouseButton is { } button && (input.IsHeld(button) || input.WasPressed(button));

    /// <summary>Whether the mouse button presses an element of the screen, in which case it must not also shoot.</summary>
    private bool IsOnElement(EventSystem events, InputState input) => IsMouseButtonHeld(input) && events.IsMouseOnElement(_mouseButton!.Value);

    private static float Pressed(InputState input, Key letter, Key arrow) => input.IsHeld(letter) || input.IsHeld(arrow) ? 1 : 0;

    private static Vector2 Steady(Vector2 stick) => stick.Length() < DeadZone ? Vector2.Zero : stick;
}
