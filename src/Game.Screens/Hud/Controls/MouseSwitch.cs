using Engine.Input;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>
/// Shows an element only while the player uses a mouse, such as the name of a key, or only while not, such as a stick that keys replace.
/// </summary>
public sealed partial class MouseSwitch : Behaviour
{
    [Dependency] private partial InputState Input { get; }

    [Field] private bool _shows = true;

    private CanvasGroup _group = null!;

    protected override void Awake() => _group = GetComponent<CanvasGroup>()!;

    // With a gamepad, the names of keys are useless even if the mouse was used before.
    protected override void Update() => _group.Alpha = Input.IsMouseUsed == _shows && !(_shows && Input.IsGamepadUsed) ? 1 : 0;
}
