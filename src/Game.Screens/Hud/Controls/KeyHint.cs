using Engine.Input;
using Engine.Ui;

namespace Game.Screens.Hud;

/// <summary>Names the key of an on-screen control for as long as the player has a mouse in hand.</summary>
public sealed partial class KeyHint : Behaviour
{
    [Dependency] private partial InputState Input { get; }

    private CanvasGroup _group = null!;

    protected override void Awake() => _group = GetComponent<CanvasGroup>()!;

    protected override void Update() => _group.Alpha = Input.IsMouseUsed ? 1 : 0;
}
