using Game.Match.Effects;
using Game.Match.Simulation;
using Game.Match.Status;

namespace Game.Match.Animals;

/// <summary>Nest that also makes team members faster and enemies slower.</summary>
[Spawned]
[Reusable]
public sealed partial class EggLandmineSpeedController : EggLandmineControllerBase
{
    [Field] private StatusBehaviour _speedUpBehaviour = null!;
    [Field] private StatusBehaviour _slowBehaviour = null!;

    private float _bonusSpeed;
    private float _slowSpeed;
    private int _buffDurationInTicks;

    /// <param name="bonusSpeed">Speed tiers that team members gain. <paramref name="slowSpeed"/> are those that enemies lose.</param>
    public void Setup(float bonusSpeed, float slowSpeed, int durationInTicks) => (_bonusSpeed, _slowSpeed, _buffDurationInTicks) = (bonusSpeed, slowSpeed, durationInTicks);

    protected override void Affect(bool isAlly, SceneObject target)
    {
        if (target.GetComponent<StatusSystem>() is not { } statuses)
            return;

        var attributes = new Dictionary<string, float> { [StatusAttributes.Value] = isAlly ? _bonusSpeed : -_slowSpeed };
        statuses.Apply(isAlly ? _speedUpBehaviour : _slowBehaviour, _buffDurationInTicks, GetOwnerId(), attributes, isAlly ? EffectType.PrimalSpeed : EffectType.SlowStatus);
    }
}
