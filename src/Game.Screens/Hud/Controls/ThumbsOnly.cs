using Engine.Input;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Shows an element only to players who use their fingers, such as a stick that keys or a gamepad replace.</summary>
public sealed partial class ThumbsOnly : Behaviour
{
    [Dependency] private partial InputState Input { get; }

    private CanvasGroup _group = null!;

    protected override void Awake() => _group = GetComponent<CanvasGroup>()!;

    protected override void Update() => _group.Alpha = Input.IsTouchUsed ? 1 : 0;
}
