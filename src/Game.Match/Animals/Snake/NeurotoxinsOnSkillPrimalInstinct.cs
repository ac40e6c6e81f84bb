using Game.Match.Effects;
using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Primal instinct of the snake: the poison of its special also slows.</summary>
public sealed partial class NeurotoxinsOnSkillPrimalInstinct : PrimalInstinct
{
    [Field] private int _slowTier = -6;
    [Field] private float _durationInSeconds = 3;

    public void ApplySlowOnTarget(SceneObject target)
    {
        if (IsServer && IsEnabled)
            Affect(target, SlowDown, _slowTier, ToTicksFromSeconds(_durationInSeconds), EffectType.SnakePrimalSlow);
    }
}
