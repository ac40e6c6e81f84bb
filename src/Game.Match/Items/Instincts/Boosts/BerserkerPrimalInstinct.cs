/*
 * Adding a shield arms the instinct; the first damage that leaves the owner without shield disarms
 * it and raises his attack on the server.
 */
using Game.Match.Effects;
using Game.Match.Health;

namespace Game.Match.Items;

/// <summary>Makes its owner angry when his shield breaks: for a while he hits harder.</summary>
public sealed partial class BerserkerPrimalInstinct : PrimalInstinct, IHealth
{
    [Field] private int _damageUpTier = 4;

    /// <summary>Milliseconds.</summary>
    [Field] private short _damageUpDuration = 4000;

    /// <summary>
    /// Keeps it to one boost per shield. Without this flag, every hit on an owner with no shield
    /// would count as a break.
    /// </summary>
    private bool _hasShield;

    public void OnAddedShield() => _hasShield = true;

    public void OnTookDamage(int damage, int shield, ChangeHealthOrigin origin)
    {
        if (!IsServer || !IsEnabled || !_hasShield || GetComponent<HealthController>() is not { CurrentShield: 0 })
            return;

        _hasShield = false;
        Affect(SceneObject, "AttackUpTierStatusBehaviour", _damageUpTier, ToTicks(_damageUpDuration), EffectType.DamageUp);
    }
}
