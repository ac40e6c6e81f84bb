using Game.Match.Effects;
using Game.Match.Health;
using Game.Match.Instincts;

namespace Game.Match.Animals;

/// <summary>Makes its owner angry when his shield breaks: for a while he hits harder.</summary>
public sealed partial class BerserkerPrimalInstinct : PrimalInstinct, IHealth
{
    [Field] private int _damageUpTier = 4;

    /// <summary>Milliseconds.</summary>
    [Field] private short _damageUpDuration = 4000;

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (IsServer && IsEnabled && shield > 0 && GetComponent<HealthController>() is { CurrentShield: 0 })
            Affect(SceneObject, "AttackUpTierStatusBehaviour", _damageUpTier, ToTicks(_damageUpDuration), EffectType.DamageUp);
    }
}
