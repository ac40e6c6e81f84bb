/*
 * Holds a speed status on the peacock while the base class finds its share of health at or below
 * the threshold, and keeps the added instance so that it can be removed again.
 */
using Game.Match.Effects;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Posture of a peacock with little health: it is faster.</summary>
public sealed partial class ShamefulPostureController : PostureController
{
    [Field] private float _lowHealthPercentage = 0.3f;
    [Field] private int _movementSpeedIncreaseTier = 6;
    [Field] private StatusBehaviour _speedUpBehaviour = null!;

    private IStatusBehaviourInstance? _speedBoost;

    protected override PeacockPosture Posture => PeacockPosture.Shameful;

    protected override EffectType Effect => EffectType.PrimalSpeed;

    protected override bool Suits(float health) => health <= _lowHealthPercentage;

    protected override void OnChange(bool isActive)
    {
        // The old boost is removed first in either case, so two never add up. Without a
        // StatusSystem the field ends up null.
        _speedBoost?.Remove();
        _speedBoost = isActive && GetComponent<StatusSystem>() is { } statuses
            ? statuses.Add(_speedUpBehaviour, null, NetId, new Dictionary<string, float> { [StatusAttributes.Value] = _movementSpeedIncreaseTier }, EffectType.None)
            : null;
    }
}
