using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Primal instinct that lets its player deal more damage for a while after their shield has broken.</summary>
public sealed partial class BerserkerPrimalInstinct : PrimalInstinct, IHealth
{
    [Field] private int _damageUpTier = 4;

    /// <summary>Milliseconds for which the player deals more damage.</summary>
    [Field] private short _damageUpDuration = 4000;

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (IsServer && IsEnabled && shield > 0 && GetComponent<HealthController>() is { CurrentShield: 0 })
            Affect(SceneObject, "AttackUpTierStatusBehaviour", _damageUpTier, ToTicks(_damageUpDuration), EffectType.DamageUp);
    }
}
