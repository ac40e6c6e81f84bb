using Game.Match.Health;

namespace Game.Match.Tutorials;

/// <summary>A tip for moments when the player has little health left.</summary>
public sealed partial class LowHealthTutorialContextualTip : BaseTutorialContextualTip
{
    [Field] private float _healthPercent = 0.45f;

    public override bool IsStillTrue => IsAvailable;

    protected override bool IsAvailable =>
        Player.GetComponent<HealthController>() is { } health && !health.IsDead() && health.CurrentHealth < (int)(_healthPercent * health.MaxHealth);
}
