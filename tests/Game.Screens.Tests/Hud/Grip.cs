using System.Numerics;
using Engine.Input;
using Engine.Rendering;
using Engine.Ui;
using Game.Match.Inventory;
using Game.Match.Tests.Flow;
using Game.Screens.Hud;

namespace Game.Screens.Tests.Hud;

internal enum Device
{
    Finger,
    Mouse,
    Gamepad,
}

/// <summary>Holds the control of a slot with one device. It always aims to the right.</summary>
internal sealed class Grip(Visitor player, SceneObject view, InventorySlotType slot, Device device)
{
    /// <summary>World units from the animal to the place at which a fully pushed mouse points.</summary>
    public const float MouseReach = 6;

    /// <summary>Height of the animal's middle.</summary>
    private const float BodyHeight = 0.6f;

    private readonly WeaponJoystick _stick = view.GetComponentsInChildren<WeaponJoystick>()
        .First(stick => stick.GetComponent<SkillControl>() is { } control && control.Slot == slot);

    private Vector2 _start;
    private Vector2 _place;
    private bool _isDown;
    private float _push;

    private InputState Input => player.Side.Runtime.Get<InputState>();

    private ControlBinding Binding => _stick.GetComponent<ControlBinding>()!;

    /// <param name="push">The share by which the stick is pushed.</param>
    public void Press(float push)
    {
        switch (device)
        {
            case Device.Finger:
                if (!_isDown)
                    Input.SetTouch(1, TouchPhase.Began, _start = Finger.CenterOf(_stick));

                var radius = _stick.Background.Rect.Width / 2 * ScreenScale.Of(player.Side.Runtime.Get<Screen>());
                Input.SetTouch(1, TouchPhase.Moved, _place = _start + new Vector2(radius * push, 0));
                break;
            case Device.Mouse:
                var camera = view.GetComponentInChildren<GameplayView>()!.CameraController.GetComponent<Camera>()!;
                Input.SetMousePosition(camera.WorldToScreenPoint(player.Own!.Transform.Position + new Vector3(MouseReach * push, BodyHeight, 0)).AsVector2());
                Input.SetKey(Binding.Key, true);
                break;
            case Device.Gamepad:
                Input.SetSticks(Vector2.Zero, new Vector2(push, 0));
                Input.SetButton(Binding.GamepadButton, true);
                break;
        }

        (_isDown, _push) = (true, push);
    }

    public void LetGo()
    {
        switch (device)
        {
            case Device.Finger:
                Input.SetTouch(1, TouchPhase.Ended, _place);
                break;
            case Device.Mouse:
                Input.SetKey(Binding.Key, false);
                break;
            case Device.Gamepad:
                // A released stick swings beyond its centre.
                Input.SetButton(Binding.GamepadButton, false);
                Input.SetSticks(Vector2.Zero, new Vector2(-0.3f * _push, 0));
                break;
        }
    }
}
