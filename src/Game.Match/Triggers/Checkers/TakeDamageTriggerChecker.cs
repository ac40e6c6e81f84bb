using Game.Match.Health;
using Game.Match.Players;
using Game.Match.Skills;

namespace Game.Match.Triggers;

/// <summary>Triggers a skill when the player loses a small enough part of their health or shield, or has little health left.</summary>
public sealed partial class TakeDamageTriggerChecker : GenericTriggerChecker<HealthTriggerBehaviour, HealthTriggerData>
{
    /// <summary>The divisor of the maximum health that gives the largest loss that counts.</summary>
    [Field] private int _healthLostPercentageToTrigger;

    [Field] private bool _activateOnHealthChange;

    /// <summary>The divisor of the maximum shield that gives the largest loss that counts.</summary>
    [Field] private int _shieldLostPercentageToTrigger;

    [Field] private bool _activateOnShieldChange;

    /// <summary>The share of the maximum health, from 0 to 1, up to which health counts as low.</summary>
    [Field] private float _minHealthPercentage;

    [Field] private bool _triggerBelowHealth;

    /// <summary>Whether damage by the arena's fire counts, too.</summary>
    [Field] private bool _redzoneFireTriggers;

    [Field] private List<ChangeHealthOrigin> _originImmunities = [];

    public override bool ShouldTrigger(SkillProfile profile, PlayerController player, in HealthTriggerData happened)
    {
        if (!happened.HasTookDamage
            || (!_redzoneFireTriggers && happened.Origin is ChangeHealthOrigin.DamageRedZone or ChangeHealthOrigin.DamageLavaRiver)
            || _originImmunities.Contains(happened.Origin))
            return false;

        var health = happened.HealthController;
        return (_activateOnHealthChange && Fits(happened.DeltaHealth, health.MaxHealth, _healthLostPercentageToTrigger))
            || (_activateOnShieldChange && Fits(happened.DeltaShield, health.MaxShield, _shieldLostPercentageToTrigger))
            || (_triggerBelowHealth && health.CurrentHealthPercent <= _minHealthPercentage);
    }

    private static bool Fits(int lost, int maximum, int times) => lost != 0 && maximum / (float)lost >= times;
}
