using Engine.Input;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Hides a control that keys replace for as long as the player has them in hand.</summary>
public sealed partial class FingerOnly : Behaviour
{
    [Dependency] private partial InputState Input { get; }

    private CanvasGroup _group = null!;

    protected override void Awake() => _group = GetComponent<CanvasGroup>()!;

    protected override void Update() => _group.Alpha = Input.IsMouseUsed ? 0 : 1;
}
