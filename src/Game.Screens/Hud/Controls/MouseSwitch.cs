using Engine.Input;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Shows a part of the controls for as long as the player has a mouse in hand, such as the name of a key; or hides it then, such as a stick that keys replace.</summary>
public sealed partial class MouseSwitch : Behaviour
{
    [Dependency] private partial InputState Input { get; }

    [Field] private bool _shows = true;

    private CanvasGroup _group = null!;

    protected override void Awake() => _group = GetComponent<CanvasGroup>()!;

    /// <summary>The names of keys say nothing to whoever has put the mouse down for a controller.</summary>
    protected override void Update() => _group.Alpha = Input.IsMouseUsed == _shows && !(_shows && Input.IsGamepadUsed) ? 1 : 0;
}
